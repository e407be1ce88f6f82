import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import { lacksProcedure } from '@/backend/data/missing';
import { oneOf } from '@/backend/models/fields';
import { timeOf } from '@/backend/models/time';
import { type ToneKey, toneOf } from '@/backend/models/tone';
import { wakeDeciders } from '@/backend/push/wake';
import { consentArgs, type JoinConsent } from '@/rooms/joinCodes';
import { isTooOften, TOO_MANY, UNKNOWN } from '@/rooms/codeTries';

const STANDINGS = ['new', 'asked', 'already', 'not_accepted', 'in_a_couple', 'full'] as const;
const OUTCOMES = ['joined', 'declined', 'gone', 'expired', 'full', 'in_a_couple'] as const;
const REFUSALS = ['full', 'in_a_couple', 'not_accepted'] as const;

/** How the user stands to the room of a code. */
export type JoinStanding = (typeof STANDINGS)[number];
/** What answering a request did. */
export type AnswerOutcome = (typeof OUTCOMES)[number];
export type JoinKind = 'couple' | 'circle';

export type JoinPeek = {
  kind: JoinKind;
  /** The circle's name, or that of the person whose couple code it is. */
  name: string;
  tone: ToneKey | null;
  standing: JoinStanding;
  requestId: string | null;
  circle: string | null;
};

/** Somebody's request that the user may answer. */
export type JoinRequest = {
  id: string;
  constellationId: string;
  circleName: string;
  kind: string;
  requesterName: string;
  requesterTone: ToneKey;
  createdAt: Date;
  expiresAt: Date;
};

/** A request that the user has sent. */
export type MyJoinRequest = {
  id: string;
  kind: JoinKind;
  name: string;
  state: 'pending' | 'not_accepted';
  expiresAt: Date;
};

export type JoinRefusalWhy = 'busy' | 'unknown' | (typeof REFUSALS)[number];

export type PeekAnswer = { ok: true; peek: JoinPeek } | { ok: false; why: 'busy' | 'unknown'; message: string };
export type AskAnswer =
  | { ok: true; outcome: 'requested'; requestId: string }
  | { ok: true; outcome: 'already'; circle: string }
  | { ok: false; why: JoinRefusalWhy };

export const standingOf = (text: unknown): JoinStanding | null => oneOf(STANDINGS, text);
export const answerOutcomeOf = (text: unknown): AnswerOutcome => oneOf(OUTCOMES, text) ?? 'gone';

export const kindOf = (kind: string): JoinKind => (kind === 'couple' ? 'couple' : 'circle');

/** What a code leads to, and how the user stands to it. */
export async function peekJoinCode(code: string): Promise<PeekAnswer> {
  try {
    const [row] = await ask(supabase.rpc('peek_join_code', { p_code: code }));
    const standing = standingOf(row?.standing);
    if (!row || !standing) return { ok: false, why: 'unknown', message: UNKNOWN };
    const { kind, name, tone, request_id, circle } = row;
    return {
      ok: true,
      peek: {
        kind: kindOf(kind),
        name: name ?? '',
        tone: tone ? toneOf(tone) : null,
        standing,
        requestId: request_id || null,
        circle: circle || null,
      },
    };
  } catch (error) {
    if (!isTooOften(error)) throw error;
    return { ok: false, why: 'busy', message: TOO_MANY };
  }
}

/** Asks to be let in, with what the user will share there, and wakes those who decide. */
export async function requestToJoin(code: string, consent: JoinConsent): Promise<AskAnswer> {
  try {
    const [row] = await ask(supabase.rpc('request_to_join', { p_code: code, ...consentArgs(consent) }));
    if (row?.outcome === 'requested' && row.request_id) {
      void wakeDeciders(row.request_id);
      return { ok: true, outcome: 'requested', requestId: row.request_id };
    }
    if (row?.outcome === 'already' && row.circle) return { ok: true, outcome: 'already', circle: row.circle };
    return { ok: false, why: oneOf(REFUSALS, row?.outcome) ?? 'unknown' };
  } catch (error) {
    if (!isTooOften(error)) throw error;
    return { ok: false, why: 'busy' };
  }
}

/** Takes back a request of the user's. Answers false when they were let in meanwhile. */
export async function withdrawJoinRequest(requestId: string): Promise<boolean> {
  try {
    await ask(supabase.rpc('withdraw_join_request', { p_request: requestId }));
    return true;
  } catch (error) {
    if (error instanceof Error && error.message.includes('already_in')) return false;
    throw error;
  }
}

/** Older backends know no requests. */
const noneIfMissing = (error: unknown): [] => {
  if (lacksProcedure(error)) return [];
  throw error;
};

/** The requests that the user may answer. */
export async function joinRequestsToMe(): Promise<JoinRequest[]> {
  const rows = await ask(supabase.rpc('join_requests_to_me')).catch(noneIfMissing);
  return rows.map((row) => ({
    id: row.id,
    constellationId: row.constellation_id,
    circleName: row.circle_name,
    kind: row.kind,
    requesterName: row.requester_name,
    requesterTone: toneOf(row.requester_tone),
    createdAt: new Date(timeOf(row.created_at)),
    expiresAt: new Date(timeOf(row.expires_at)),
  }));
}

/** The requests that the user has sent. */
export async function myJoinRequests(): Promise<MyJoinRequest[]> {
  const rows = await ask(supabase.rpc('my_join_requests')).catch(noneIfMissing);
  return rows.map(({ id, kind, name, state, expires_at }) => ({
    id,
    kind: kindOf(kind),
    name,
    state: state === 'pending' ? 'pending' : 'not_accepted',
    expiresAt: new Date(timeOf(expires_at)),
  }));
}

/** Lets somebody in, or says not now. */
export async function answerJoinRequest(
  requestId: string,
  accept: boolean,
): Promise<{ outcome: AnswerOutcome; circle: string | null }> {
  const [row] = await ask(supabase.rpc('answer_join_request', { p_request: requestId, p_accept: accept }));
  return { outcome: answerOutcomeOf(row?.outcome), circle: row?.circle || null };
}
