import type { Foreground } from '@/platform/background/foreground.types';
import type { AudioRoute } from '@/platform/sound/audioRoutes';
import type { CallAudio } from '@/platform/sound/callAudio.types';
import type { Peer, Sender, Stream, WebRtc } from '@/platform/sound/webrtc.types';
import type { Said } from './callSignal';
import type { CallPeer, CallState } from './callState';

/** Who this phone is in a call. The device is named anew for each call. */
export type CallIdentity = { device: string; userId: string; name: string };

/** The connection to one other device. */
export type PeerLink = {
  readonly device: string;
  readonly userId: string;
  readonly connection: Peer;
  /** What screens are shown of it: replaced whole, never changed. */
  peer: CallPeer;
  /** Carries this phone's picture, whichever it is just now. None until there is a description on the answering side. */
  videoSlot: Sender | null;
  /** It has been connected. */
  everUp: boolean;
};

/** The phone, as far as a call needs it. */
export type SessionPhone = {
  webrtc: WebRtc;
  callAudio: CallAudio;
  foreground: Foreground;
  telecomRoute(route: AudioRoute): void;
  /** Answers the release. */
  onNetworkChange(handler: () => void): () => void;
  haptic(kind: 'light'): void;
};

/**
 * What the parts of a call share. Each part has a file: it is made over this, keeps what only it needs, and says how it
 * ends. A call ends once and never begins again, so a part that has waited for something asks `isOver` then, or lets
 * `still` throw.
 */
export type SessionCore = {
  readonly me: CallIdentity;
  readonly phone: SessionPhone;
  state(): CallState;
  /** Shows a new state with these fields changed. */
  set(fields: Partial<CallState>): void;
  isOver(): boolean;
  /** Throws `CallCancelled` once the call is over. */
  still(): void;
  /** The call's own stream, which others get. `local` in the state may be another with the same tracks. */
  local: Stream | null;
  /** By device, in the order in which they were made. */
  readonly links: ReadonlyMap<string, PeerLink>;
  send(message: Said): void;
};
