import { type Fields, fieldsOf, looseText, numberOf, oneOf, textOf } from '@/backend/models/fields';
import type { Candidate } from '@/platform/sound/webrtc.types';

/** Whether somebody's picture is on, and whether it is that of their screen. */
type Shown = { camera: boolean; screen?: true };

/** Says who this phone is. `to` asks one device alone to forget its link to this phone and to begin anew. */
type Hello = Shown & { kind: 'hello'; to?: string; userId: string; name: string };

/** Answers a hello. `taken` refuses a link: one to that person's other phone, which `by` names, works. */
type Hi = Shown & { kind: 'hi'; to: string; userId: string; name: string; taken?: true; by?: string };

/** Each offer has a higher turn than those before; its answer and the candidates of both have the same. */
type Described<Kind> = { kind: Kind; to: string; sdp: string; turn?: number };
type Route<Kind> = { kind: Kind; to: string; candidate: Candidate; turn?: number };

export type Said =
  | Hello
  | Hi
  | Described<'offer'>
  | Described<'answer'>
  | Route<'ice'>
  | { kind: 'camera'; on: boolean; screen?: true }
  | { kind: 'restart'; to: string }
  | { kind: 'bye'; reason: string; connected: boolean }
  | { kind: 'peek'; userId: string }
  | Described<'peek-offer'>
  | Described<'peek-answer'>
  | Route<'peek-ice'>
  | { kind: 'peek-end' };

/** What the devices of a call tell one another. `from` is the sending device. */
export type CallSignal = Said & { from: string };

/**
 * The same as it arrives: the relay has added who sent it. When somebody was put out of the room, the relay itself says
 * "bye" for all their devices, with an empty `from`.
 */
export type HeardCallSignal = CallSignal & { sender: string };

/** A candidate as it is sent: what the phone hands over has more to it. */
export const plainCandidate = ({ candidate, sdpMid, sdpMLineIndex }: Candidate): Candidate => ({
  candidate,
  sdpMid,
  sdpMLineIndex,
});

const LONGEST_SDP = 65_536;

/** Reads what came over a call's inbox; null for what makes no sense. */
export function asCallSignal(message: unknown): HeardCallSignal | null {
  const heard = fieldsOf(message);
  const [from, sender] = [looseText(heard.from, 200), textOf(heard.sender, 200)];
  const said = saidIn(heard);
  if (from === null || !sender || !said || (from === '' && said.kind !== 'bye')) return null;
  return { ...said, from, sender };
}

function saidIn(heard: Fields): Said | null {
  const { kind } = heard;
  const to = textOf(heard.to, 200);
  const userId = textOf(heard.userId, 200);
  const turn = numberOf(heard.turn) ?? undefined;
  const screen = heard.screen === true && { screen: true as const };
  const shown: Shown = { camera: heard.camera !== false, ...screen }; // seen until told otherwise
  const name = looseText(heard.name, 200) ?? '';
  switch (kind) {
    case 'hello':
      return userId ? { kind, userId, name, ...shown, ...(to && { to }) } : null;
    case 'hi': {
      const by = textOf(heard.by, 200);
      const taken = heard.taken === true && { taken: true as const, ...(by && { by }) };
      return userId && to ? { kind, to, userId, name, ...shown, ...taken } : null;
    }
    case 'camera':
      return { kind, on: heard.on === true, ...screen };
    case 'offer':
    case 'answer':
    case 'peek-offer':
    case 'peek-answer': {
      const sdp = textOf(heard.sdp, LONGEST_SDP);
      return to && sdp ? { kind, to, sdp, turn } : null;
    }
    case 'ice':
    case 'peek-ice': {
      const candidate = candidateOf(heard.candidate);
      return to && candidate ? { kind, to, candidate, turn } : null;
    }
    case 'restart':
      return to ? { kind, to } : null;
    case 'bye':
      return { kind, reason: textOf(heard.reason, 40) ?? 'hung-up', connected: heard.connected === true };
    case 'peek':
      return userId ? { kind, userId } : null;
    default:
      return oneOf(['peek-end'], kind) && { kind: 'peek-end' };
  }
}

function candidateOf(value: unknown): Candidate | null {
  const { candidate, sdpMid, sdpMLineIndex } = fieldsOf(value);
  const line = looseText(candidate, 2_000);
  return line === null ? null : { candidate: line, sdpMid: textOf(sdpMid, 40), sdpMLineIndex: numberOf(sdpMLineIndex) };
}
