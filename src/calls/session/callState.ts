import type { AudioRoute } from '@/platform/sound/audioRoutes';
import type { Stream } from '@/platform/sound/webrtc.types';

export type CallPhase =
  | 'idle'
  | 'acquiringMedia'
  | 'joining'
  | 'signalling'
  | 'connecting'
  | 'connected'
  | 'ending'
  | 'ended';

/** One other device in a call. */
export type CallPeer = {
  device: string;
  userId: string;
  name: string;
  stream: Stream | null;
  /** It has been connected once; never cleared. */
  connected: boolean;
  cameraOn: boolean;
  /** What it shows is its screen. */
  sharing?: boolean;
  reconnecting?: boolean;
};

/** A call at one moment. Every change makes a new record, so two can be told apart by identity. */
export type CallState = {
  phase: CallPhase;
  role: 'caller' | 'callee';
  /** What the call was placed or answered with. */
  kind: 'audio' | 'video';
  mode: 'direct' | 'group';
  local: Stream | null;
  remote: Stream | null;
  peers: CallPeer[];
  muted: boolean;
  cameraOn: boolean;
  /** Since the first peer connected. */
  seconds: number;
  everConnected: boolean;
  /** Why it ended. */
  reason: string | null;
  facing: 'user' | 'environment';
  speaker: boolean;
  route: AudioRoute | null;
  routes: AudioRoute[];
  /** Any camera or shared screen has been in it; never cleared. */
  videoUsed: boolean;
  /** User ids of who speaks now; "self" is this phone. */
  speaking: string[];
  sharing?: boolean;
  reconnecting?: boolean;
};
