import { ask } from '@/backend/client/ask';
import { currentUserId } from '@/backend/client/currentUser';
import { reported } from '@/backend/client/report';
import { supabase } from '@/backend/client/supabase';
import { type Fields, fieldsOf } from '@/backend/models/fields';
import type { Json, Row } from '@/backend/models/rows';
import { timeOf } from '@/backend/models/time';
import { type LineStatus, privateLine } from '@/backend/realtime/privateLine';
import { answersTopic, inboxTopic } from '@/backend/realtime/topics';

type AnswerRow = Row<'couple_answers'>;
type CoupleDeck = AnswerRow['deck'];

/** What one of the two answered in a round. */
export type CoupleAnswer = {
  id: string;
  userId: string;
  round: string;
  deck: CoupleDeck;
  prompt: string;
  /** Its fields depend on the deck; a skipped round has none. */
  answer: Fields;
  skipped: boolean;
  /** In milliseconds. */
  createdAt: number;
};

type AnswerDraft = {
  round: string;
  deck: CoupleDeck;
  prompt: string;
  answer?: { [field: string]: Json };
  skipped?: boolean;
};

const COLUMNS = 'id, user_id, round, deck, prompt, answer, skipped, created_at';

const answerOf = (row: Omit<AnswerRow, 'constellation_id'>): CoupleAnswer => ({
  id: row.id,
  userId: row.user_id,
  round: row.round,
  deck: row.deck,
  prompt: row.prompt,
  answer: fieldsOf(row.answer),
  skipped: row.skipped,
  createdAt: timeOf(row.created_at),
});

/** The answers of a round that the user may see: the partner's only once they have answered themselves. */
export async function readRound(roomId: string, round: string): Promise<CoupleAnswer[]> {
  const answers = supabase.from('couple_answers').select(COLUMNS).eq('constellation_id', roomId).eq('round', round);
  return (await ask(answers)).map(answerOf);
}

/** The latest answers of a deck, newest first. */
export async function readRecent(roomId: string, deck: CoupleDeck, limit = 60): Promise<CoupleAnswer[]> {
  const answers = supabase
    .from('couple_answers')
    .select(COLUMNS)
    .eq('constellation_id', roomId)
    .eq('deck', deck)
    .order('created_at', { ascending: false })
    .limit(limit);
  return (await ask(answers)).map(answerOf);
}

/** A round can be answered once, and what was said stays. */
export async function answer(roomId: string, userId: string, entry: AnswerDraft): Promise<void> {
  const { round, deck, prompt, answer: said = {}, skipped = false } = entry;
  const row = { constellation_id: roomId, user_id: userId, round, deck, prompt, answer: said, skipped };
  await ask(supabase.from('couple_answers').insert(row));
}

/** The rounds that the user has answered or skipped. */
export async function myRounds(roomId: string, userId: string): Promise<Set<string>> {
  const mine = supabase.from('couple_answers').select('round').eq('constellation_id', roomId).eq('user_id', userId);
  return new Set((await ask(mine.limit(2000))).map(({ round }) => round));
}

/** The rounds that the partner has answered or skipped, newest first. */
export async function partnerWaiting(roomId: string): Promise<{ round: string; skipped: boolean }[]> {
  return (await ask(supabase.rpc('couple_waiting', { p_constellation: roomId }))) ?? [];
}

/** The partner's three lines of two truths and a lie; null before they have written them. */
export async function roundLines(roomId: string, round: string): Promise<string[] | null> {
  const lines = await ask(supabase.rpc('couple_round_lines', { p_constellation: roomId, p_round: round }));
  return Array.isArray(lines) ? lines.map(String) : null;
}

/** On how many days both have answered the question of the day. */
export async function daysTogether(roomId: string): Promise<number> {
  return (await ask(supabase.rpc('couple_days_together', { p_couple: roomId }))) ?? 0;
}

/**
 * Hears that one of the two has answered something, until the returned function is called. It is also called when an
 * answer may have been missed.
 */
export function onAnswer(roomId: string, listener: () => void): () => void {
  let isOver = false;
  let release = () => {};
  currentUserId().then((me) => {
    if (!me || isOver) return;
    const onStatus = (status: LineStatus) => void (status === 'joined' && listener());
    release = privateLine(inboxTopic(answersTopic(roomId), me), 'answers_changed', listener, onStatus).close;
  }, reported('couples.answers'));
  return () => {
    isOver = true;
    release();
  };
}
