import type { IceServer } from '@/platform/webrtc.types';
import type { RelayFailure } from '../watch';

/** How a connection of a page stands, in WebRTC's own words. */
export type ConnectionState = 'new' | 'connecting' | 'connected' | 'disconnected' | 'failed' | 'closed';

/** What a player page says of the picture that it sends. `vid` is the one viewer that it is about. */
export type PageRelayMessage = { sid: string; fid: string; vid?: string } & (
  | { op: 'offer'; sdp: string }
  | { op: 'state'; st: ConnectionState }
  | { op: 'fail'; why: RelayFailure }
);

/** What the page that shows another phone's picture says. */
export type ViewerMessage = { sid: string } & (
  | { op: 'answer'; fid: string; sdp: string }
  | { op: 'state'; st: ConnectionState }
  | { op: 'fail' | 'black' }
);

/** What the app tells the player page about sending its picture. */
export type RelayCommand =
  | { op: 'start'; sid: string; vid?: string; fid?: string; ice?: IceServer[] }
  | { op: 'answer'; sid: string; fid: string; sdp: string; vid?: string }
  | { op: 'stop'; sid: string; fid?: string; vid?: string };

export type ViewerCommand = { op: 'offer'; sid: string; fid: string; sdp: string } | { op: 'stop' };
