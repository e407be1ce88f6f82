import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Database } from '../../local/database/database';
import { begun, call } from './gameKit';
import { freshDatabase, people, type Person, refusalOf, room } from './kit';

let db: Database;
beforeAll(async () => void (db = await freshDatabase()));
afterAll(() => db.close());

/** The first of the two wins. */
async function win(room: string, pair: [Person, Person]) {
  const game = await begun(db, room, 'tictactoe', pair, { timed: true });
  await call(pair[1], 'leave_circle_game', game);
}
const board = async (by: Person, room: string) => {
  const rows = await by.ask<{ user_id: string; wins: number; draws: number; losses: number }>(
    `select user_id, sum(wins)::int as wins, sum(draws)::int as draws, sum(losses)::int as losses
     from game_scoreboard($1) group by 1`,
    [room],
  );
  return Object.fromEntries(rows.map((row) => [row.user_id, [row.wins, row.draws, row.losses]]));
};
const state = async (by: Person, room: string) => (await by.ask('select * from game_reset_state($1)', [room]))[0];

it('counts each game once, for those who are there, and shares a win that several have', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  await win(circle.id, [ann, ben]);
  const result = (status: string, winners: Person[]) =>
    db.query('select private.note_results($1, $2, $3, $4, $5)', [
      circle.id,
      'dice',
      [ann.id, null, ben.id, cleo.id],
      status,
      winners.map(({ id }) => id),
    ]);
  await result('won', [ann, cleo]);
  await result('draw', []);
  await result('won', []); // nobody took part in the end
  await result('abandoned', []);
  expect(await board(ann, circle.id)).toEqual({ [ann.id]: [1, 2, 0], [ben.id]: [0, 1, 2], [cleo.id]: [0, 2, 0] });
  await call(cleo, 'leave_constellation', circle.id);
  expect(await board(ann, circle.id)).toEqual({ [ann.id]: [1, 2, 0], [ben.id]: [0, 1, 2] });
  expect(await refusalOf(board(cleo, circle.id))).toBe('not_a_member');

  await db.exec(
    `update private.game_results set ended_at = date_trunc('month', now()) - interval '1 day' where kind = 'dice'`,
  );
  const table = await ann.ask('select * from circle_leaderboard($1) where user_id = $2 order by kind', [
    circle.id,
    ann.id,
  ]);
  expect(table).toMatchObject([
    { kind: 'dice', played: 2, wins: 0, played_month: 0, wins_month: 0 },
    { kind: 'tictactoe', played: 1, wins: 1, played_month: 1, wins_month: 1 },
  ]);
});

it('counts anew once everybody on the scoreboard has agreed', async () => {
  const [ann, ben, cleo, dora] = await people(db, 'Ann', 'Ben', 'Cleo', 'Dora');
  const circle = await room(db, 'friends', [ann, ben, cleo, dora]);
  const ask = (by: Person) => call(by, 'request_score_reset', circle.id);
  const agree = (by: Person, request: string) => call(by, 'agree_score_reset', request);
  expect(await refusalOf(ask(ann))).toBe('need_two');
  await win(circle.id, [ann, ben]);
  await win(circle.id, [ann, cleo]);
  await ben.ask('insert into blocks (blocker_id, blocked_id) values ($1, $2)', [ben.id, cleo.id]);
  const request = await ask(ann);
  expect(await refusalOf(ask(ben))).toBe('reset_pending');
  expect(await state(ann, circle.id)).toMatchObject({ agreed: [ann.id], waiting_hidden: 0, mine_to_agree: false });
  expect(await state(ben, circle.id)).toMatchObject({ waiting: [ben.id], waiting_hidden: 1, mine_to_agree: true });
  expect(await refusalOf(agree(dora, request))).toBe('not_asked');
  expect([await agree(ben, request), await agree(ben, request)]).toEqual(['waiting', 'waiting']);
  expect(await agree(cleo, request)).toBe('done');
  expect(await agree(cleo, request)).toBe('done');
  expect(await board(ann, circle.id)).toEqual({});
  expect((await state(ann, circle.id))?.scores_since).not.toBeNull();
  await win(circle.id, [ben, ann]);
  expect(await board(ann, circle.id)).toEqual({ [ann.id]: [0, 0, 1], [ben.id]: [1, 0, 0] });

  const second = await ask(ann);
  await call(dora, 'cancel_score_reset', second);
  expect(await agree(ben, second)).toBe('cancelled');
  const third = await ask(ann);
  await db.query(`update private.score_resets set expires_at = now() where id = $1`, [third]);
  expect(await agree(ben, third)).toBe('expired');
  const [stray] = await people(db, 'Stray');
  expect(await refusalOf(agree(stray, third))).toBe('no_such_request');
});

it('asks no more for the word of somebody who left', async () => {
  for (const [leaving, outcome] of [
    [1, 'done'],
    [2, 'cancelled'],
  ] as const) {
    const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
    const circle = await room(db, 'friends', [ann, ben, cleo]);
    await win(circle.id, [ann, ben]);
    if (leaving === 1) await win(circle.id, [ann, cleo]);
    const request = await call(ann, 'request_score_reset', circle.id);
    if (leaving === 1) await call(ben, 'agree_score_reset', request);
    await call(leaving === 1 ? cleo : ben, 'leave_constellation', circle.id);
    expect(await call(ann, 'agree_score_reset', request)).toBe(outcome);
  }
});
