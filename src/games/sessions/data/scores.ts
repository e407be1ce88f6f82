import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import { idOf, listOf, numberOf, oneOf, type RawAnswer, textOf } from '@/backend/models/fields';
import { privateLine } from '@/backend/realtime/privateLine';
import { inboxTopic, scoresTopic } from '@/backend/realtime/topics';
import { timeIn } from '../model/circleGame';
import { KINDS } from '../model/gameKinds';
import { NO_RESET, type ScoreboardRow, type ScoreResetState } from '../model/scoreboard';

/** How everybody in a room has done since its scores were last reset. */
export async function readScoreboard(roomId: string): Promise<ScoreboardRow[]> {
  const rows: readonly RawAnswer<'game_scoreboard'>[] =
    (await ask(supabase.rpc('game_scoreboard', { p_room: roomId }))) ?? [];
  return rows.flatMap((row) => {
    const [userId, kind] = [textOf(row.user_id), oneOf(KINDS, row.kind)];
    const [wins, draws, losses] = [row.wins, row.draws, row.losses].map((count) => numberOf(count) ?? 0);
    return userId && kind ? { userId, kind, wins: wins ?? 0, draws: draws ?? 0, losses: losses ?? 0 } : [];
  });
}

export async function readResetState(roomId: string): Promise<ScoreResetState> {
  const [row]: readonly RawAnswer<'game_reset_state'>[] =
    (await ask(supabase.rpc('game_reset_state', { p_room: roomId }))) ?? [];
  if (!row) return NO_RESET;
  const ids = (list: unknown) => listOf(list).flatMap((id) => idOf(id) ?? []);
  return {
    scoresSince: timeIn(row.scores_since),
    requestId: idOf(row.request_id),
    askedBy: idOf(row.asked_by),
    expiresAt: timeIn(row.expires_at),
    agreed: ids(row.agreed),
    waiting: ids(row.waiting),
    waitingHidden: numberOf(row.waiting_hidden) ?? 0,
    mineToAgree: row.mine_to_agree === true,
  };
}

/** Asks everybody on the scoreboard whether to count anew. */
export async function askScoreReset(roomId: string): Promise<void> {
  await ask(supabase.rpc('request_score_reset', { p_room: roomId }));
}

/** Answers what came of it, for `agreeLine`. */
export const agreeScoreReset = (requestId: string): Promise<string> =>
  ask(supabase.rpc('agree_score_reset', { p_request: requestId }));

export async function cancelScoreReset(requestId: string): Promise<void> {
  await ask(supabase.rpc('cancel_score_reset', { p_request: requestId }));
}

/**
 * Says when a room's scores or its reset have changed, or may have while nothing was heard, until the returned function
 * is called.
 */
export const onScores = (roomId: string, me: string, callback: () => void): (() => void) =>
  privateLine(
    inboxTopic(scoresTopic(roomId), me),
    'scores',
    () => callback(),
    (status) => void (status === 'joined' && callback()),
  ).close;
