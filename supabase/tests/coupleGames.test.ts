/*
 * Plays a couple's games through the database functions, called as the people concerned, and
 * checks the rows and refusals that come back. Both tests share one database but make their own
 * people and rooms. The first takes a game from its start through a win to a rematch and a
 * forfeit, with each step resting on the one before; the second ends a game by its age after a
 * block has stopped the moves.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Database } from '../../local/database/database';
import { call } from './gameKit';
import { asService, freshDatabase, people, type Person, refusalOf, room } from './kit';

let db: Database;
beforeAll(async () => void (db = await freshDatabase()));
afterAll(() => db.close());

const read = async (by: Person, id: string) =>
  (
    await by.ask('select id, status, players, board, turn, winner, moves, ended_by from couple_games where id = $1', [
      id,
    ])
  )[0];

it('keeps one game of each kind going between two, and shows it to nobody else', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const pair = await room(db, 'couple', [ann, ben]);
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  const game = await call(ann, 'start_game', pair.id, 'tictactoe');
  expect(await call(ben, 'start_game', pair.id, 'tictactoe')).toBe(game);
  expect(await refusalOf(call(ann, 'start_game', pair.id, 'ayo'))).toBe('illegal_move');
  expect(await refusalOf(call(ann, 'start_game', circle.id, 'tictactoe'))).toBe('not_in_this_couple');
  expect(await refusalOf(call(cleo, 'start_game', pair.id, 'tictactoe'))).toBe('not_in_this_couple');
  const move = (by: Person, cell: number | null) => call(by, 'play_move', game, cell);
  expect(await refusalOf(move(ben, 0))).toBe('not_your_turn');
  expect(await refusalOf(move(cleo, 0))).toBe('no_such_game');
  await move(ann, 0);
  // Cell 0 is Ann's already, 9 lies past the last cell of a board counted 0 to 8, and null names
  // no cell. A refused move leaves the turn with Ben, so his move to 4 still goes through.
  for (const wrong of [0, 9, null]) expect(await refusalOf(move(ben, wrong))).toBe('illegal_move');
  await move(ben, 4);
  await move(ann, 1);
  await move(ben, 5);
  await move(ann, 2);
  // Ann holds 0, 1 and 2, the top row, after five moves in all. The winner is a place in players
  // counted from 1, so 1 means Ann.
  expect(await read(ben, game)).toMatchObject({ status: 'won', winner: 1, moves: 5, players: [ann.id, ben.id] });
  expect(await refusalOf(move(ben, 3))).toBe('game_over');
  expect(await cleo.ask('select id from couple_games')).toEqual([]);
  await expect(ann.ask('update couple_games set winner = 1')).rejects.toMatchObject({ code: '42501' });
  expect(await ann.ask('select wins from game_scoreboard($1) where user_id = $2', [pair.id, ann.id])).toEqual([
    { wins: 1 },
  ]);
  expect(await ben.ask('select game_scope, body from messages where game_id = $1', [game])).toEqual([
    { game_scope: 'couple', body: 'Tic-tac-toe' },
  ]);

  // Whoever asks second gets the rematch that exists already. The seats stay as they were, but
  // Ben, second in players, now has the first turn.
  const next = await call(ann, 'rematch_couple_game', game);
  expect(await call(ben, 'rematch_couple_game', game)).toBe(next);
  expect(await read(ann, next)).toMatchObject({ players: [ann.id, ben.id], turn: ben.id });
  expect(await refusalOf(call(ann, 'rematch_couple_game', next))).toBe('not_over');
  await call(ben, 'forfeit_game', next);
  expect(await read(ann, next)).toMatchObject({ status: 'abandoned', ended_by: ben.id });
});

it('stops for a block, and ends when nobody moves for two weeks', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const pair = await room(db, 'couple', [ann]);
  expect(await refusalOf(call(ann, 'start_game', pair.id, 'connect4'))).toBe('no_partner_yet');
  await db.query('select private.enter_room($1, $2, true, true, true, true)', [pair.id, ben.id]);
  const game = await call(ann, 'start_game', pair.id, 'connect4');
  await ben.ask('insert into blocks (blocker_id, blocked_id) values ($1, $2)', [ben.id, ann.id]);
  expect(await refusalOf(call(ann, 'play_move', game, 0))).toBe('blocked');
  // Fifteen days is just past the two weeks. A null ended_by tells this end from a forfeit, which
  // names the person.
  await db.query(`update couple_games set updated_at = now() - interval '15 days'`);
  await asService(db)('select sweep()');
  expect(await read(ann, game)).toMatchObject({ status: 'abandoned', ended_by: null });
});
