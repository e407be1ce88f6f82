import type { Sender } from '@/platform/webrtc.types';
import type { PeerLink, SessionCore } from '../sessionCore';

/** What this phone shows the others: its camera, its screen, or nothing. */
export type Picture = {
  setCamera(on: boolean): Promise<boolean>;
  setScreen(on: boolean): Promise<boolean>;
  switchCamera(): void;
  /** Puts the present picture, if there is one, on a link whose slot has just come up. Never fails. */
  place(link: PeerLink): Promise<void>;
  /** Keeps what a sender of pictures sends within bounds. Quiet before there is a description, when it often can't. */
  cap(sender: Sender, options?: { quiet: boolean }): Promise<void>;
  /** Writes down which way a link's sound and pictures go, once that has settled. */
  probe(link: PeerLink): void;
  /** Ends what the call's own stream doesn't hold. */
  end(): void;
};

type Sound = { setSpeaker(on: boolean): void };

export function createPicture(_core: SessionCore, _sound: Sound): Picture {
  return {
    setCamera: async () => false,
    setScreen: async () => false,
    switchCamera: () => {},
    place: async () => {},
    cap: async () => {},
    probe: () => {},
    end: () => {},
  };
}
