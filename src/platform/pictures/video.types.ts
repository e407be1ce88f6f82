import type { StyleProp, ViewStyle } from 'react-native';
import type { Player, PlayerOptions } from './player.types';

/** A file of the app or an address of the web, with the headers that it wants. */
export type VideoSource = {
  uri: string;
  headers?: Record<string, string>;
  /** The phone keeps what it has loaded under this address, and loads it no second time. */
  isKept?: boolean;
};

/** Removes all that is kept of videos. Fails while any player is there. */
export type ForgetVideos = () => Promise<void>;

export type VideoPlayer = Player & {
  /** A live stream, which ends only when nobody sends it any more. Its positions move on by themselves. */
  readonly isLive: boolean;
  setMuted(on: boolean): void;
  /** Makes seeking quick at the cost of sharpness, for as long as a finger drags. */
  setScrubbing(on: boolean): void;
  /** Puts another source in the same player. It starts paused at its beginning. */
  replace(source: VideoSource): Promise<void>;
};

/** Makes a player, which loads at once. Show it with `VideoView`; a component holds it with `useReleased`. */
export type CreateVideoPlayer = (source: VideoSource, options?: PlayerOptions) => VideoPlayer;

export type VideoViewProps = {
  player: VideoPlayer;
  /** What a screen reader calls it. */
  label: string;
  /** "contain" shows the whole picture, "cover" fills the box with a part of it, "fill" stretches it over the box. */
  fit?: 'contain' | 'cover' | 'fill';
  /** The phone's own controls, with full screen. */
  controls?: boolean;
  /** Draws in a way that rounded corners and a smaller parent cut, which costs the phone more. */
  clipped?: boolean;
  style?: StyleProp<ViewStyle>;
};
