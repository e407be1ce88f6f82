import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Database } from '../../local/database/database';
import { freshDatabase, people, type Person, refusalOf, room } from './kit';

let db: Database;
beforeAll(async () => void (db = await freshDatabase()));
afterAll(() => db.close());

/** The value that a procedure answers. */
const call = async <T = string>(by: Person, name: string, ...values: unknown[]) => {
  const [row] = await by.ask<{ it: T }>(`select ${name}(${values.map((_, n) => `$${n + 1}`).join()}) as it`, values);
  return row?.it as T;
};
type Game = {
  status: string;
  players: (string | null)[];
  winners: string[];
  turn: string | null;
  board: number[];
  ended_by: string | null;
  forfeit: string | null;
  moves: number;
  deadline: Date | null;
};
const read = async (id: string) =>
  (await db.query<Game>('select * from circle_games where id = $1', [id])).rows[0] as Game;
/** Lets time pass for a game. */
const later = (id: string, by: string) =>
  db.query(
    `update circle_games set deadline = deadline - $2::interval, starts_at = starts_at - $2::interval,
       acted_at = acted_at - $2::interval, created_at = created_at - $2::interval where id = $1`,
    [id, by],
  );

/** Plays these moves in turn, beginning with the first person. */
async function play(game: string, turns: Person[], ...moves: number[]) {
  for (const [n, move] of moves.entries()) {
    await call(turns[n % turns.length] as Person, 'play_circle_move', game, move);
  }
}

it('seats two, plays by turns to the end, and goes on with the other one first', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  const start = () => call(ann, 'start_circle_game', circle.id, 'tictactoe', null, true);
  const game = await start();
  expect(await start()).toBe(game); // pressed twice
  await call(ben, 'join_circle_game', game);
  await call(ben, 'join_circle_game', game);
  expect(await refusalOf(call(cleo, 'join_circle_game', game))).toBe('not_open');
  expect(await refusalOf(play(game, [ben], 0))).toBe('not_your_turn');
  expect(await refusalOf(play(game, [cleo], 0))).toBe('not_seated');
  await play(game, [ann, ben], 0, 3);
  expect(await refusalOf(play(game, [ann], 3))).toBe('illegal_move');
  expect(await refusalOf(play(game, [ann], 9))).toBe('illegal_move');
  await play(game, [ann, ben], 1, 4, 2);
  expect(await read(game)).toMatchObject({ status: 'won', winners: [ann.id], board: [1, 1, 1, 2, 2, 0, 0, 0, 0] });
  expect(await refusalOf(play(game, [ben], 5))).toBe('game_over');

  const next = await call(ann, 'rematch_circle_game', game);
  expect(await call(ben, 'rematch_circle_game', game)).toBe(next);
  expect(await read(next)).toMatchObject({ status: 'active', players: [ann.id, ben.id], turn: ben.id, moves: 0 });
});

it('lets a lobby begin or close by itself, and a clock end a game, whoever asks', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  const game = await call(ann, 'start_circle_game', circle.id, 'dice', null, true);
  expect(await refusalOf(call(ann, 'begin_circle_game', game))).toBe('need_two');
  const starts = await call(ann, 'open_lobby', game, 60);
  expect(await call(ann, 'open_lobby', game, 600)).toEqual(starts);
  await call(cleo, 'lobby_due', game);
  expect(await read(game)).toMatchObject({ status: 'open' });
  await call(ben, 'join_circle_game', game);
  await later(game, '1 minute');
  await call(cleo, 'lobby_due', game);
  expect(await read(game)).toMatchObject({ status: 'active', players: [ann.id, ben.id] });
  await call(ben, 'roll_circle_dice', game);
  expect(await refusalOf(call(ben, 'roll_circle_dice', game))).toBe('already_rolled');
  await later(game, '30 seconds'); // a roll that is on its way still counts
  await call(cleo, 'check_circle_clock', game);
  expect(await read(game)).toMatchObject({ status: 'active' });
  await later(game, '2 seconds');
  expect(await refusalOf(call(ann, 'roll_circle_dice', game))).toBe('game_over');
  await call(cleo, 'check_circle_clock', game);
  expect(await read(game)).toMatchObject({ status: 'won', winners: [ben.id] });

  const alone = await call(ann, 'start_circle_game', circle.id, 'dice', null, false);
  await call(ann, 'open_lobby', alone, 60);
  await later(alone, '1 minute');
  await call(ann, 'lobby_due', alone);
  expect(await read(alone)).toMatchObject({ status: 'abandoned', ended_by: null });
});
