import { ask } from '@/backend/client/ask';
import { humanError } from '@/backend/client/humanError';
import { supabase } from '@/backend/client/supabase';
import { oneOf } from '@/backend/models/fields';
import { type ToneKey, toneOf } from '@/backend/models/tone';
import { isTooOften, TOO_MANY } from '../codeTries';
import { type Connection, toConnection } from './connection';

const NO_SUCH_CODE = 'No one has that code. Check it with them and try again.';

const STANDINGS = ['you', 'new', 'asked', 'asked_you', 'connected'] as const;
/** How the owner of a code stands to the user; "asked" says that the user has asked them. */
export type CodeStanding = (typeof STANDINGS)[number];
export type CodeOwner = { name: string; tone: ToneKey; standing: CodeStanding };

type Refusal<Why extends string> = { ok: false; why: Why; message: string };
type CodeResult = { ok: true; code: string } | Refusal<'taken' | 'format' | 'busy' | 'failed'>;
export type RequestResult =
  | { ok: true; result: 'requested' | 'connected' | 'already' }
  | Refusal<'busy' | 'self' | 'unknown' | 'error'>;
type PeekResult = { ok: true; owner: CodeOwner } | { ok: false; message: string };
type MemberRequestResult = { ok: true; result: string } | Refusal<'self' | 'error'>;

const says = (error: unknown, word: string): boolean => error instanceof Error && error.message.includes(word);

/** The user's own code. */
export async function myCode(): Promise<string> {
  return (await ask(supabase.rpc('my_personal_code'))).trim();
}

/** Answers the code as it was stored. The one before it stops working. */
export async function setMyCode(code: string): Promise<CodeResult> {
  try {
    const stored = await ask(supabase.rpc('set_personal_code_counted', { p_code: code }));
    if (stored !== 'taken') return { ok: true, code: stored };
    return { ok: false, why: 'taken', message: 'That code is taken. Try another one.' };
  } catch (error) {
    if (says(error, 'code_format')) {
      return { ok: false, why: 'format', message: 'Use 6 to 12 letters and numbers only.' };
    }
    if (isTooOften(error)) return { ok: false, why: 'busy', message: TOO_MANY };
    return { ok: false, why: 'failed', message: humanError(error, "Your code didn't change. Try again.") };
  }
}

/** Gives the user a random code in place of theirs. */
export const shuffleMyCode = (): Promise<string> => ask(supabase.rpc('shuffle_personal_code'));

/** The people whom the user is connected with, or about to be. */
export async function myConnections(): Promise<Connection[]> {
  return (await ask(supabase.rpc('my_connections'))).map(toConnection);
}

/** Asks the owner of a code to connect. When they have asked the user already, this says yes to them. */
export async function requestConnection(code: string): Promise<RequestResult> {
  try {
    const answer = await ask(supabase.rpc('request_connection_counted', { p_code: code }));
    const result = oneOf(['requested', 'connected', 'already'], answer);
    if (result) return { ok: true, result };
    if (answer === 'self') return { ok: false, why: 'self', message: "That's your own code." };
    return { ok: false, why: 'unknown', message: NO_SUCH_CODE };
  } catch (error) {
    if (isTooOften(error)) return { ok: false, why: 'busy', message: TOO_MANY };
    return { ok: false, why: 'error', message: humanError(error, "That request didn't send. Try again.") };
  }
}

/** Whose code it is. Fails when that can't be told, unless there were too many tries. */
export async function peekCode(code: string): Promise<PeekResult> {
  try {
    const [row] = await ask(supabase.rpc('peek_personal_code', { p_code: code }));
    const standing = oneOf(STANDINGS, row?.standing);
    if (!row || !standing) return { ok: false, message: NO_SUCH_CODE };
    return { ok: true, owner: { name: row.display_name, tone: toneOf(row.hex_tone), standing } };
  } catch (error) {
    if (!isTooOften(error)) throw error;
    return { ok: false, message: TOO_MANY };
  }
}

/** Asks somebody from a shared room to connect, without a code. */
export async function requestFromMember(userId: string): Promise<MemberRequestResult> {
  try {
    return { ok: true, result: await ask(supabase.rpc('request_connection_member', { p_user: userId })) };
  } catch (error) {
    if (says(error, 'that_is_you')) return { ok: false, why: 'self', message: "That's you." };
    return { ok: false, why: 'error', message: humanError(error, "We couldn't send that request. Try again.") };
  }
}

/** Answers a request. A yes gives the id of the direct room that was opened for the two, if there is one. */
export async function respond(connectionId: string, accept: boolean): Promise<string | null> {
  return (await ask(supabase.rpc('respond_connection', { p_conn: connectionId, p_accept: accept }))) || null;
}

/** Takes back a request of the user's. One that was accepted meanwhile stays a connection. */
export async function withdrawConnection(connectionId: string): Promise<void> {
  await ask(supabase.rpc('withdraw_connection', { p_conn: connectionId }));
}

/** Ends a connection, and with it the direct room of the two. */
export async function removeConnection(connectionId: string): Promise<void> {
  await ask(supabase.rpc('remove_connection', { p_conn: connectionId }));
}
