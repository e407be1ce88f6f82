import type { PageRelayMessage, RelayCommand, ViewerCommand } from '../rules/relayMessages';
import type { SubsList, SubsPick } from '../watch';

/**
 * What a player does just now. "unstarted" is one that has begun nothing yet or has put something of its own before the
 * film, as YouTube does with an advert (its states -1 and 5); "loading" is one that would play if it could (its 3).
 */
export type PlayerState = 'unstarted' | 'loading' | 'playing' | 'paused';

/**
 * What a player tells the room, as it is: what of it was somebody's press, the room finds out. Positions and durations are
 * in seconds; a duration is null until it is known, and endless for a live stream.
 */
export type PlayerEvents = {
  /** It takes commands from now on. Once a player. */
  onReady(duration: number | null): void;
  /** At every change. A page that nobody has touched yet does it by itself, unless it was told to. */
  onState(state: PlayerState, at: number, byItself?: boolean): void;
  /** About once a second. The rate is that in force, where the player knows it. */
  onTime(at: number, duration: number | null, rate?: number): void;
  /** It can't play here; the text is for the user. */
  onError(text: string): void;
  onEnd(): void;
};

/** What a page's subtitles are, or what they say just now to one viewer. */
export type PageSubsMessage = { sid: string; fid: string } & (
  | ({ op: 'subs' } & SubsList)
  | { op: 'cue'; text: string; vid?: string }
);

/** What a web page tells besides. */
export type PageEvents = {
  /** Whether there is a video in it. */
  onVideo(found: boolean): void;
  onBack(canGoBack: boolean): void;
  /** It wants to go to another site, whose address this is; null when it no longer does. */
  onAway(url: string | null): void;
  onRelay(message: PageRelayMessage): void;
  onSubs(message: PageSubsMessage): void;
  /** Its video reports an error. */
  onFailed(): void;
};

/** What only a web page can be told. */
export type PageHandle = {
  back(): void;
  /** Opens another site, which the user has agreed to. */
  go(url: string): void;
  scroll(direction: 'top' | 'up' | 'down'): void;
  relay(command: RelayCommand): void;
  subs(command: { sid: string; pick: SubsPick; vid?: string }): void;
};

/** What the room tells a player. Positions are in seconds. A live stream stays where it is. */
export type PlayerHandle = {
  play(at: number): void;
  pause(at: number): void;
  seek(at: number): void;
  /** Missing where the player has but one speed. */
  rate?(rate: number): void;
} & Partial<PageHandle>;

/** The page that shows the picture of another phone. */
export type ViewerHandle = { command(command: ViewerCommand): void };
