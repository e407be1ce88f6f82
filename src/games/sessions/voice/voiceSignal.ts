import { fieldsOf, idOf, looseNumber, oneOf, textOf } from '@/backend/models/fields';
import type { Candidate } from '@/platform/sound/webrtc.types';

/**
 * What the phones of a game's voice tell one another. `session` is the sender's present visit to the voice, `link` the
 * attempt to link that an offer began. A "hello" to one person says that there is no link to them.
 */
export type GameVoiceSignal = { session: string } & (
  | { kind: 'hello'; to?: string; talk: boolean }
  | { kind: 'hi'; to: string; talk: boolean }
  | { kind: 'bye' }
  | { kind: 'talk'; on: boolean }
  | { kind: 'offer' | 'answer'; to: string; link: string; sdp: string }
  | { kind: 'ice'; to: string; link: string; candidate: Candidate }
);

/** With who sent it, which the server says. Its own "bye" for somebody has no session. */
export type HeardVoiceSignal = GameVoiceSignal & { sender: string };

const KINDS = ['hello', 'hi', 'bye', 'talk', 'offer', 'answer', 'ice'] as const;
const LONGEST_SDP = 60_000;

/** Null when it lacks what its kind needs, or is for somebody else. */
export function voiceSignalOf(message: unknown, me: string): HeardVoiceSignal | null {
  const fields = fieldsOf(message);
  const [kind, sender] = [oneOf(KINDS, fields.kind), idOf(fields.sender)];
  const to = textOf(fields.to) ?? undefined;
  if (!kind || !sender || sender === me || (to !== undefined && to !== me)) return null;
  const said = { sender, session: textOf(fields.session) ?? '' };
  if (kind === 'bye') return { ...said, kind };
  if (!said.session) return null;
  if (kind === 'hello') return { ...said, kind, to, talk: fields.talk === true };
  if (kind === 'talk') return typeof fields.on === 'boolean' ? { ...said, kind, on: fields.on } : null;
  if (to === undefined) return null;
  if (kind === 'hi') return { ...said, kind, to, talk: fields.talk === true };
  const link = textOf(fields.link);
  if (!link) return null;
  if (kind === 'ice') {
    const candidate = candidateOf(fields.candidate);
    return candidate && { ...said, kind, to, link, candidate };
  }
  const sdp = textOf(fields.sdp, LONGEST_SDP);
  return sdp ? { ...said, kind, to, link, sdp } : null;
}

function candidateOf(value: unknown): Candidate | null {
  const { candidate, sdpMid, sdpMLineIndex } = fieldsOf(value);
  if (typeof candidate !== 'string') return null;
  return { candidate, sdpMid: textOf(sdpMid), sdpMLineIndex: looseNumber(sdpMLineIndex) };
}
