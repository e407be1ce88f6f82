import type { Database } from '../../local/database/database';
import type { Person } from './kit';

/** What a procedure answers this person. */
export async function call<Answer = string>(by: Pick<Person, 'ask'>, name: string, ...values: unknown[]) {
  const places = values.map((_, index) => `$${index + 1}`).join();
  const [row] = await by.ask<{ it: Answer }>(`select ${name}(${places}) as it`, values);
  return row?.it as Answer;
}

export type GameRow = {
  status: string;
  players: (string | null)[];
  board: number[];
  turn: string | null;
  round: number;
  scores: number[];
  progress: number[];
  winners: string[];
  moves: number;
  ended_by: string | null;
  deadline: string | null;
  forfeit: string | null;
};

/** A game as the server has it, whoever may read it. */
export async function readGame(db: Database, id: string): Promise<GameRow> {
  const { rows } = await db.query<GameRow>('select * from circle_games where id = $1', [id]);
  if (!rows[0]) throw new Error('There is no such game.');
  return rows[0];
}

/** Lets time pass for a game, as "2 minutes". */
export const wait = (db: Database, id: string, time: string) =>
  db.query(
    `update circle_games set deadline = deadline - $2::interval, starts_at = starts_at - $2::interval,
       acted_at = acted_at - $2::interval, created_at = created_at - $2::interval where id = $1`,
    [id, time],
  );

/** A game that these people sit in, the first of them on seat 1. */
export async function begun(
  db: Database,
  room: string,
  kind: string,
  [host, ...others]: [Person, ...Person[]],
  { timed = false, pack = null as string | null } = {},
): Promise<string> {
  const game = await call(host, 'start_circle_game', room, kind, pack, timed);
  for (const other of others) await call(other, 'join_circle_game', game);
  if ((await readGame(db, game)).status === 'open') await call(host, 'begin_circle_game', game);
  return game;
}
