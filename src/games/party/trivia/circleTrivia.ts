import { useEffect, useState } from 'react';
import { ask } from '@/backend/client/ask';
import { onBackOnline } from '@/backend/client/online';
import { report } from '@/backend/client/report';
import { supabase } from '@/backend/client/supabase';
import { listOf, looseNumber, type RawAnswer } from '@/backend/models/fields';
import type { CircleGame } from '@/backend/models/game';
import { isBankPack, type TriviaFilter } from '@/games/content/triviaFilter';

/** Four options, shown as A to D. */
export type TriviaQuestion = { q: string; options: readonly string[] };

/** A question of the bank; the first round is 0. */
export type BankQuestion = TriviaQuestion & { round: number };

/** A question as the backend deals it; null unless it has a text and four options. */
export function questionOf(text: unknown, options: unknown): TriviaQuestion | null {
  const four = listOf(options).map(String);
  return typeof text === 'string' && four.length === 4 ? { q: text, options: four } : null;
}

/** Starts a game from the question bank, and answers its id. */
export const startCircleTrivia = (circleId: string, filter: TriviaFilter, timed: boolean): Promise<string> =>
  ask(supabase.rpc('start_circle_trivia', { p_circle: circleId, p_filter: filter, p_timed: timed }));

export async function readCircleTriviaQuestion(gameId: string): Promise<BankQuestion | null> {
  const [row]: readonly RawAnswer<'circle_trivia_question'>[] =
    (await ask(supabase.rpc('circle_trivia_question', { p_game: gameId }))) ?? [];
  const question = row && questionOf(row.question, row.options);
  return question ? { ...question, round: looseNumber(row.round) ?? 0 } : null;
}

/** The right option of a round, counted from 0; null while the user may not know it. */
export const liveRightAnswer = async (gameId: string, round: number): Promise<number | null> =>
  looseNumber(await ask(supabase.rpc('circle_trivia_answer', { p_game: gameId, p_question: round })));

const AGAIN_MS = 3_000;

/** Reads until it works: without its question a game stands still. Answers the release. */
function readUntilDone<T>(read: () => Promise<T>, done: (answer: T) => void, where: string): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let latest = 0;
  async function look() {
    clearTimeout(timer);
    const mine = ++latest;
    try {
      const answer = await read();
      if (mine !== latest) return;
      stop();
      done(answer);
    } catch (error) {
      if (mine !== latest) return;
      report(error, where);
      timer = setTimeout(look, AGAIN_MS);
    }
  }
  const release = onBackOnline(look);
  function stop() {
    latest++;
    clearTimeout(timer);
    release();
  }
  void look();
  return stop;
}

/** The current question of a game that is played from the bank. */
export function useBankQuestion(game: CircleGame | null): BankQuestion | null {
  const isAsked = game?.kind === 'trivia' && game.status === 'active' && isBankPack(game.pack);
  const gameId = isAsked ? game.id : null;
  const round = game?.round ?? -1;
  const [held, setHeld] = useState<{ gameId: string; question: BankQuestion | null } | null>(null);
  useEffect(() => {
    if (gameId === null) return;
    return readUntilDone(
      () => readCircleTriviaQuestion(gameId),
      (question) => setHeld({ gameId, question }),
      'groupGames.trivia.question',
    );
  }, [gameId, round]);
  const question = held && held.gameId === gameId ? held.question : null;
  return question?.round === round ? question : null;
}
