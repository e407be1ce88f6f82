import { fieldsIn, type Fields, oneOf } from '@/backend/models/fields';
import { config } from '@/platform/device/config';
import type { IceServer } from '@/platform/sound/webrtc.types';
import { FAIL_REASONS, isFrameId, isRelayId, isSdp, isViewerId } from '../relaySignal';
import type { RelayFailure } from '../watch';
import { callInPage, NO_SCRIPT } from './pages';

const LONGEST_MESSAGE = 24_400;

/** How a connection of a page stands, in WebRTC's own words. */
export const CONNECTION_STATES = ['new', 'connecting', 'connected', 'disconnected', 'failed', 'closed'] as const;
export type ConnectionState = (typeof CONNECTION_STATES)[number];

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
  | { op: 'start'; sid: string; vid?: string; fid?: string }
  | { op: 'answer'; sid: string; fid: string; sdp: string; vid?: string }
  | { op: 'stop'; sid: string; fid?: string; vid?: string };

export type ViewerCommand = { op: 'offer'; sid: string; fid: string; sdp: string } | { op: 'stop' };

/** What a page finds its own address with. It is told no more, for any script in it could read that. */
export const PAGE_ICE: IceServer[] = config.stunUrls.length > 0 ? [{ urls: config.stunUrls }] : [];

const messageIn = (text: unknown): Fields =>
  typeof text === 'string' && text.length <= LONGEST_MESSAGE ? fieldsIn(text) : {};

export function readPageRelay(text: string): PageRelayMessage | null {
  const { qv, sid, fid, vid, op, sdp, ...fields } = messageIn(text);
  if (qv !== 2 || !isRelayId(sid) || !isFrameId(fid)) return null;
  const leg = { sid, fid, ...(isViewerId(vid) && { vid }) };
  if (op === 'offer') return isSdp(sdp) ? { ...leg, op, sdp } : null;
  if (op === 'state') {
    const st = oneOf(CONNECTION_STATES, fields.st);
    return st && { ...leg, op, st };
  }
  const why = op === 'fail' ? oneOf(FAIL_REASONS, fields.why) : null;
  return why && { ...leg, op: 'fail', why };
}

export function readViewerMessage(text: string): ViewerMessage | null {
  const { rx, sid, fid, op, sdp, ...fields } = messageIn(text);
  if (rx !== 1 || !isRelayId(sid)) return null;
  if (op === 'fail' || op === 'black') return { sid, op };
  if (op === 'answer') return isFrameId(fid) && isSdp(sdp) ? { sid, op, fid, sdp } : null;
  const st = op === 'state' ? oneOf(CONNECTION_STATES, fields.st) : null;
  return st && { sid, op: 'state', st };
}

export function pageRelayCommand(command: RelayCommand): string {
  const { op, sid, vid, fid } = command;
  const isSound =
    isRelayId(sid) &&
    (vid === undefined || isViewerId(vid)) &&
    (op === 'answer' ? isFrameId(fid) && isSdp(command.sdp) : fid === undefined || isFrameId(fid));
  if (!isSound) return NO_SCRIPT;
  return callInPage('__qvRelay', op === 'start' ? { ...command, ice: PAGE_ICE } : command);
}

export function viewerCommand(command: ViewerCommand): string {
  const isSound = command.op !== 'offer' || (isRelayId(command.sid) && isFrameId(command.fid) && isSdp(command.sdp));
  return isSound ? callInPage('rx', command) : NO_SCRIPT;
}
