import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import { fieldsOf, listOf, looseNumber, type RawAnswer } from '@/backend/models/fields';
import { isFilter, MIXED, type TriviaFilter } from '@/games/content/triviaFilter';
import type { SoloResult } from '@/games/party/decks/soloTrivia';
import { questionOf, type TriviaQuestion } from './circleTrivia';

/** What a couple plays: a built-in pack, or `NIGHT` with the filter that the bank deals by. */
export type CoupleChoice = { pack: string; filter: TriviaFilter | null };

export type CoupleDeal = { filter: TriviaFilter; questions: readonly TriviaQuestion[] };

/** Deals ten questions to the user alone, and answers the deal's id. */
export const dealSolo = (roomId: string, { pack, filter }: CoupleChoice): Promise<string> =>
  ask(supabase.rpc('couple_trivia_solo', { p_room: roomId, p_pack: pack, p_filter: filter }));

/** As `dealSolo`, always from the bank. */
export const dealCoupleTrivia = (roomId: string, filter: TriviaFilter): Promise<string> =>
  ask(supabase.rpc('deal_couple_trivia', { p_room: roomId, p_filter: filter }));

/** Null when there is none in the user's couple, or one of its questions can't be shown. */
export async function readCoupleDeal(dealId: string): Promise<CoupleDeal | null> {
  const [row]: readonly RawAnswer<'couple_trivia_deal'>[] =
    (await ask(supabase.rpc('couple_trivia_deal', { p_deal: dealId }))) ?? [];
  return row ? dealOf(row) : null;
}

export function dealOf({ filter, questions }: { filter?: unknown; questions?: unknown }): CoupleDeal | null {
  const dealt = listOf(questions).map((each) => {
    const { q, options } = fieldsOf(each);
    return questionOf(q, options);
  });
  const shown = dealt.filter((question) => question !== null);
  if (!Array.isArray(questions) || shown.length < dealt.length) return null;
  return { filter: isFilter(filter) ? filter : MIXED, questions: shown };
}

/** Answers a question, counted from 0, and tells which option was right. The first pick stands, and comes back. */
export async function checkSolo(dealId: string, q: number, pick: number): Promise<SoloResult> {
  const [row]: readonly RawAnswer<'couple_trivia_check'>[] =
    (await ask(supabase.rpc('couple_trivia_check', { p_deal: dealId, p_q: q, p_pick: pick }))) ?? [];
  const [picked, answer] = [looseNumber(row?.pick), looseNumber(row?.answer)];
  if (picked === null || answer === null) throw new Error('no_such_game');
  return { pick: picked, answer };
}

/** The right options of a deal; null until the user has answered all ten. */
export async function readCoupleDealKey(dealId: string): Promise<number[] | null> {
  const key: unknown = await ask(supabase.rpc('couple_trivia_key', { p_deal: dealId }));
  return Array.isArray(key) ? key.map(Number) : null;
}

/** Starts a live game in the couple's room, for both at once or open for the partner to ask. Answers its id. */
export const startCoupleTrivia = (roomId: string, { pack, filter }: CoupleChoice, together: boolean): Promise<string> =>
  ask(
    supabase.rpc('start_couple_trivia', {
      p_room: roomId,
      p_pack: pack,
      p_filter: filter ?? MIXED, // a built-in pack has none, and the server doesn't look
      p_together: together,
    }),
  );
