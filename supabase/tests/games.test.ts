/*
 * Plays whole games through the database procedures and reads the outcome from circle_games,
 * whoever may see the row. A game goes from open to active and ends as won, draw or abandoned, and
 * refusals are compared by their word. Time is made to pass by moving the stored times of a game
 * back, after which a procedure has to be called to notice it. All tests share one database, so
 * each makes its own people and rooms.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Database } from '../../local/database/database';
import { begun, call, readGame, wait } from './gameKit';
import { asService, freshDatabase, people, type Person, refusalOf, room } from './kit';

let db: Database;
beforeAll(async () => void (db = await freshDatabase()));
afterAll(() => db.close());

const read = (id: string) => readGame(db, id);

/** Plays these moves in turn, beginning with the first person. */
async function play(game: string, turns: Person[], ...moves: (number | null)[]) {
  // Move n goes to person n modulo the number of players: with two of them, moves 1, 4, 2 go to
  // the first, the second and the first. Each call counts from the start again, so the list has to
  // begin with whoever's turn it is.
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
  // 3 is taken, 9 and -1 lie off a board of cells 0 to 8, and null is no move. A refused move
  // leaves the turn with Ann, who goes on below.
  for (const move of [3, 9, -1, null]) expect(await refusalOf(play(game, [ann], move))).toBe('illegal_move');
  await play(game, [ann, ben], 1, 4, 2);
  expect(await read(game)).toMatchObject({ status: 'won', winners: [ann.id], board: [1, 1, 1, 2, 2, 0, 0, 0, 0] });
  expect(await refusalOf(play(game, [ben], 5))).toBe('game_over');

  // The first press makes the next game and the second finds it. Seats stay as they were, but the
  // turn goes to Ben, as Ann began the last one.
  const next = await call(ann, 'rematch_circle_game', game);
  expect(await call(ben, 'rematch_circle_game', game)).toBe(next);
  expect(await refusalOf(call(cleo, 'rematch_circle_game', game))).toBe('not_seated');
  expect(await refusalOf(call(ann, 'rematch_circle_game', next))).toBe('not_over');
  expect(await read(next)).toMatchObject({ status: 'active', players: [ann.id, ben.id], turn: ben.id, moves: 0 });
});

it('brings those together who start the same at once', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  const pair = await room(db, 'couple', [ann, ben]);
  for (const [place, players] of [
    [circle, [ann.id, ben.id]],
    [pair, [ann.id, ben.id]],
  ] as const) {
    // In the circle Ben's start turns into joining Ann's game; in the couple's room it has begun
    // with both already. Either way there is one game and no second one.
    const game = await call(ann, 'start_circle_game', place.id, 'ayo');
    expect(await call(ben, 'start_circle_game', place.id, 'ayo')).toBe(game);
    expect(await read(game)).toMatchObject({ status: 'active', players });
  }
  const late = await call(cleo, 'start_circle_game', circle.id, 'ayo');
  expect(await read(late)).toMatchObject({ status: 'open', players: [cleo.id] });
});

// Moves alternate, so Ann has every other number. To the right she drops 0, 1, 3, 2, 4, 3 and ends
// with columns 0 to 3 at heights 1 to 4, a diagonal; to the left is its mirror image. In the last
// row she holds 0, 4, 5 and 6 at the bottom, which would be four in a line only if column 6 were
// next to column 0.
it.each([
  ['across', [0, 0, 1, 1, 2, 2, 3], 0],
  ['down', [6, 5, 6, 5, 6, 5, 6], 0],
  ['to the right', [0, 1, 1, 2, 3, 2, 2, 3, 4, 3, 3], 0],
  ['to the left', [6, 5, 5, 4, 3, 4, 4, 3, 2, 3, 3], 0],
  ['not round the edge', [0, 4, 4, 5, 5, 6, 6], null],
])('finds four in a line %s', async (_, columns, winner) => {
  const pair = await people(db, 'Ann', 'Ben');
  const game = await begun(db, (await room(db, 'family', pair)).id, 'connect4', pair);
  await play(game, pair, ...columns);
  expect((await read(game)).winners).toEqual(winner === null ? [] : [pair[winner]?.id]);
});

it('refuses a full column', async () => {
  const pair = await people(db, 'Ann', 'Ben');
  const game = await begun(db, (await room(db, 'family', pair)).id, 'connect4', pair);
  // Six in one column fill it, and as the colours alternate, nobody has won before the seventh.
  await play(game, pair, 3, 3, 3, 3, 3, 3);
  expect(await refusalOf(play(game, pair, 3))).toBe('column_full');
});

it('runs the clock of a move once both have moved, and gives the game to the other one', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const circle = await room(db, 'friends', [ann, ben]);
  const game = await begun(db, circle.id, 'tictactoe', [ann, ben], { timed: true });
  await play(game, [ann], 0);
  expect((await read(game)).deadline).toBeNull();
  await play(game, [ben], 1);
  expect((await read(game)).deadline).not.toBeNull();
  // Ann is to move when the time runs out, so she is the one who ended it and Ben wins.
  await wait(db, game, '32 seconds');
  await call(ben, 'check_circle_clock', game);
  expect(await read(game)).toMatchObject({ status: 'won', winners: [ben.id], ended_by: ann.id, forfeit: 'time' });
});

it('lets a lobby begin or close by itself, and a clock end a game, whoever asks', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  const game = await call(ann, 'start_circle_game', circle.id, 'dice', null, true);
  expect(await refusalOf(call(ann, 'begin_circle_game', game))).toBe('need_two');
  expect(await refusalOf(call(ann, 'open_lobby', game, 601))).toBe('illegal_move');
  const starts = await call(ann, 'open_lobby', game, 60);
  expect(await call(ann, 'open_lobby', game, 600)).toEqual(starts);
  await call(cleo, 'lobby_due', game);
  expect(await read(game)).toMatchObject({ status: 'open' });
  await call(ben, 'join_circle_game', game);
  await wait(db, game, '1 minute');
  await call(cleo, 'lobby_due', game);
  expect(await read(game)).toMatchObject({ status: 'active', players: [ann.id, ben.id] });
  await call(ben, 'roll_circle_dice', game);
  expect(await refusalOf(call(ben, 'roll_circle_dice', game))).toBe('already_rolled');
  await wait(db, game, '30 seconds'); // a roll that is on its way still counts
  await call(cleo, 'check_circle_clock', game);
  expect(await read(game)).toMatchObject({ status: 'active' });
  // The waits add up: after 30 seconds the game goes on, after 32 it is over. Ann's late roll is
  // refused even before the clock has been checked again, and the check then gives the game to
  // Ben, the only one who rolled.
  await wait(db, game, '2 seconds');
  expect(await refusalOf(call(ann, 'roll_circle_dice', game))).toBe('game_over');
  await call(cleo, 'check_circle_clock', game);
  expect(await read(game)).toMatchObject({ status: 'won', winners: [ben.id] });

  const alone = await call(ann, 'start_circle_game', circle.id, 'dice');
  await call(ann, 'open_lobby', alone, 60);
  // With nobody else there, the same call closes the lobby, and since nobody left it, ended_by
  // stays empty.
  await wait(db, alone, '1 minute');
  await call(ann, 'lobby_due', alone);
  expect(await read(alone)).toMatchObject({ status: 'abandoned', ended_by: null });
});

it('has no winner among dice that nobody threw who is still there', async () => {
  const all = await people(db, 'Ann', 'Ben', 'Cleo');
  const [ann, ben] = all;
  const game = await begun(db, (await room(db, 'friends', all)).id, 'dice', all, { timed: true });
  await call(ben, 'roll_circle_dice', game);
  // Ben has the only roll but is gone, and the two who stayed never rolled. So when time is up
  // nobody can win, and the game is abandoned instead of won by an absent player.
  await call(ben, 'leave_circle_game', game);
  await wait(db, game, '32 seconds');
  await call(ann, 'check_circle_clock', game);
  expect(await read(game)).toMatchObject({ status: 'abandoned', winners: [] });
});

it('tells who has looked at a lobby, and keeps it from calling whoever wants to hear no more of it', async () => {
  const [ann, ben, cleo, dora] = await people(db, 'Ann', 'Ben', 'Cleo', 'Dora');
  const circle = await room(db, 'friends', [ann, ben, cleo, dora]);
  await dora.ask('insert into blocks (blocker_id, blocked_id) values ($1, $2)', [dora.id, ann.id]);
  const game = await call(ann, 'start_circle_game', circle.id, 'dice');
  await call(ben, 'game_seen', game);
  // Muting counts as having looked, so Cleo shows as seen without game_seen. Dora never muted the
  // game, but her block of Ann, who hosts it, mutes it for her; her state stays unseen.
  await call(cleo, 'mute_circle_game', game, true);
  const roster = async (by: Person) => {
    const rows = await by.ask<{ state: string; muted_by_me: boolean }>('select * from lobby_roster($1)', [game]);
    return [rows.map(({ state }) => state).join(), rows.every(({ muted_by_me }) => muted_by_me)];
  };
  expect(await roster(ben)).toEqual(['in,seen,seen,unseen', false]);
  expect(await roster(cleo)).toEqual(['in,seen,seen,unseen', true]);
  expect(await roster(dora)).toEqual(['in,seen,seen,unseen', true]);
});

// Who goes (by seat), whether out of the room, and what the game is afterwards.
it.each([
  ['open', 'the host', 'dice', 3, false, 0, { status: 'abandoned' }],
  ['open', 'a guest', 'dice', 3, false, 1, { status: 'open', players: [0, 2] }],
  ['active', 'one of two, by the clock', 'connect4', 2, true, 0, { status: 'won', winners: [1], forfeit: 'left' }],
  ['active', 'one of two, without one', 'connect4', 2, false, 0, { status: 'abandoned' }],
  ['active', 'one of three', 'dice', 3, true, 1, { status: 'active', players: [0, null, 2] }],
  ['active', 'the last but one', 'dice', 2, false, 1, { status: 'abandoned' }],
])('%s: %s leaves (%s)', async (status, _who, kind, count, timed, seat, after) => {
  const all = await people(db, 'Ann', 'Ben', 'Cleo');
  const seated = all.slice(0, count) as [Person, ...Person[]];
  const [host, ...guests] = seated;
  // Leaving the game and leaving the room must come to the same, so each row is played both ways.
  for (const leave of ['leave_circle_game', 'leave_constellation']) {
    const circle = await room(db, 'friends', all);
    const start = () => begun(db, circle.id, kind, seated, { timed });
    const game = status === 'active' ? await start() : await call(host, 'start_circle_game', circle.id, kind);
    if (status === 'open') for (const guest of guests) await call(guest, 'join_circle_game', game);
    const gone = all[seat] as Person;
    await call(gone, leave, leave === 'leave_circle_game' ? game : circle.id);
    const now = await read(game);
    // Turns ids into seat numbers, so the table can do without ids. An open game closes the gap,
    // [0, 2], while a running one keeps an empty seat, [0, null, 2], since board and scores go by
    // seat.
    const seatOf = (id: string | null) => (id === null ? null : all.findIndex((person) => person.id === id));
    expect({ ...now, players: now.players.map(seatOf), winners: now.winners.map(seatOf) }).toMatchObject(after);
    expect(now.ended_by).toBe(['won', 'abandoned'].includes(now.status) ? gone.id : null);
  }
});

it('gives the game to the other one when an account goes, by itself or by hand', async () => {
  // null stands for deleting the row of the account directly, past the procedure. The game has to
  // end that way too, and keeps the id of the one who is gone in ended_by.
  for (const remove of ['delete_my_account', null]) {
    const [ann, ben] = await people(db, 'Ann', 'Ben');
    const game = await begun(db, (await room(db, 'friends', [ann, ben])).id, 'ayo', [ann, ben], { timed: true });
    if (remove) await call(ben, remove);
    else await db.query('delete from auth.users where id = $1', [ben.id]);
    expect(await read(game)).toMatchObject({ status: 'won', winners: [ann.id], ended_by: ben.id });
  }
});

it('asks those who are left only, once somebody who had not rolled is gone', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const game = await begun(db, (await room(db, 'friends', [ann, ben, cleo])).id, 'dice', [ann, ben, cleo]);
  await call(ann, 'roll_circle_dice', game);
  await call(ben, 'roll_circle_dice', game);
  // Cleo's was the last roll to wait for, so her leaving ends the game at once. The dice are
  // random, hence won or draw.
  await call(cleo, 'leave_circle_game', game);
  expect(['won', 'draw']).toContain((await read(game)).status);
});

it('shows a game to the room, one that is over to nobody who came later, and both to no stranger', async () => {
  const [ann, ben, cleo, stray] = await people(db, 'Ann', 'Ben', 'Cleo', 'Stray');
  const circle = await room(db, 'friends', [ann, ben]);
  const live = await begun(db, circle.id, 'dice', [ann, ben]);
  const over = await begun(db, circle.id, 'connect4', [ann, ben]);
  await call(ann, 'leave_circle_game', over);
  const next = await call(ann, 'rematch_circle_game', over);
  const older = await begun(db, circle.id, 'tictactoe', [ann, ben]);
  await call(ann, 'leave_circle_game', older);
  await db.query('select private.enter_room($1, $2, true, true, true, true)', [circle.id, cleo.id]);
  // Asks in two ways, by selecting and by calling game_seen for each id, and expects the same
  // games from both. So a change to who may read the rows has to be made for the procedure too.
  const seen = async (by: Person) => {
    const rows = await by.ask<{ id: string }>('select id from circle_games');
    const readable = await Promise.all(
      [live, over, next, older].map((id) => refusalOf(call(by, 'game_seen', id)).then((refusal) => !refusal && id)),
    );
    expect(rows.map(({ id }) => id).toSorted()).toEqual(readable.filter(Boolean).toSorted()); // by one rule
    return rows.length;
  };
  // Ann and Ben see all four. Cleo came in last and sees live and next, which still go on, but not
  // over and older, which had ended; the stranger sees none.
  expect(await Promise.all([ann, ben, cleo, stray].map(seen))).toEqual([4, 4, 2, 0]);
  // The game before it goes, which is no change that would bring the next one back to light.
  await call(ann, 'leave_circle_game', next);
  await db.query(`update circle_games set updated_at = now() - interval '1 hour' where id = $1`, [next]);
  await db.query('delete from circle_games where id = $1', [over]);
  expect(await seen(cleo)).toBe(1);
  // 42501 is what Postgres answers when a right is lacking: players may not read this column nor
  // delete games, even their own.
  for (const statement of ['select acted_at from circle_games', 'delete from circle_games']) {
    await expect(ann.ask(statement)).rejects.toMatchObject({ code: '42501' });
  }
  expect(await refusalOf(call(stray, 'leave_circle_game', live))).toBe('no_such_game');
  expect(await refusalOf(call(stray, 'start_circle_game', circle.id, 'dice'))).toBe('not_a_member');
});

it('announces a game once, and calls nobody to one that is over', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  await call(ben, 'register_push_token', `phone-${ben.id}`);
  await ann.ask('insert into blocks (blocker_id, blocked_id) values ($1, $2)', [ann.id, cleo.id]);
  const game = await call(ann, 'start_circle_game', circle.id, 'dice');
  const cards = (by: Person) => by.ask('select body, game_id, game_scope from messages where game_id is not null');
  expect(await cards(ben)).toEqual([{ body: 'Dice', game_id: game, game_scope: 'circle' }]);
  expect(await cards(cleo)).toEqual([]);
  const waiting = async () =>
    (await db.query(`select user_id, body from private.push_outbox where tag = $1`, [`game-${game}`])).rows;
  expect(await waiting()).toEqual([{ user_id: ben.id, body: 'started Dice' }]);
  // The host's leaving closes the lobby, and the push that still waits for Ben goes with it.
  await call(ann, 'leave_circle_game', game);
  expect(await waiting()).toEqual([]);

  await call(ann, 'start_circle_game', circle.id, 'dice');
  // Being timed makes this a second lobby and not the first one again. Two open ones are the
  // limit, and the third is refused even for another kind.
  await call(ann, 'start_circle_game', circle.id, 'dice', null, true);
  expect(await refusalOf(call(ann, 'start_circle_game', circle.id, 'ayo'))).toBe('too_many_open');
  expect(await refusalOf(call(ben, 'start_circle_game', circle.id, 'chess'))).toBe('illegal_move');
  await call(ben, 'go_dark', new Date(Date.now() + 3_600_000), true, []);
  expect(await refusalOf(call(ben, 'start_circle_game', circle.id, 'dice'))).toBe('dark_writes_nothing');
});

it('lets a couple play at once, and holds their clocks while a block is between them', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const alone = await room(db, 'couple', [ann]);
  expect(await refusalOf(call(ann, 'start_circle_game', alone.id, 'ayo'))).toBe('no_partner_yet');
  await db.query('select private.enter_room($1, $2, true, true, true, true)', [alone.id, ben.id]);
  expect(await refusalOf(call(ann, 'start_circle_game', alone.id, 'bottle'))).toBe('need_three');
  const game = await call(ann, 'start_circle_game', alone.id, 'tictactoe', null, true);
  expect(await call(ann, 'start_circle_game', alone.id, 'tictactoe', null, true)).toBe(game);
  expect(await read(game)).toMatchObject({ status: 'active', players: [ann.id, ben.id], turn: ann.id });
  await play(game, [ann, ben], 0, 1);
  await ann.ask('insert into blocks (blocker_id, blocked_id) values ($1, $2)', [ann.id, ben.id]);
  // The block empties the deadline, so Ann cannot lose by time while she may not move. It comes
  // back with the next move after the block is gone.
  expect((await read(game)).deadline).toBeNull();
  expect(await refusalOf(play(game, [ann], 2))).toBe('blocked');
  await ann.ask('delete from blocks');
  await play(game, [ann], 2);
  expect((await read(game)).deadline).not.toBeNull();
});

it('ends what nobody cares for any more, and forgets old games but not their results', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const circle = await room(db, 'friends', [ann, ben]);
  // These are aged to one side of a limit or the other: an open lobby by 73 hours and a running
  // game by 15 days, which is too long, and another by 13, which is not. Ben wins the last one, as
  // Ann leaves it while it is timed.
  const games = {
    forgotten: await call(ann, 'start_circle_game', circle.id, 'dice'),
    idle: await begun(db, circle.id, 'connect4', [ann, ben]),
    played: await begun(db, circle.id, 'tictactoe', [ann, ben]),
    unwatched: await begun(db, circle.id, 'thisorthat', [ann, ben]), // its stages would go on by themselves
    won: await begun(db, circle.id, 'ayo', [ann, ben], { timed: true }),
  };
  await call(ann, 'leave_circle_game', games.won);
  await wait(db, games.forgotten, '73 hours');
  await wait(db, games.idle, '15 days');
  await wait(db, games.played, '13 days');
  await wait(db, games.unwatched, '16 minutes');
  await db.exec('alter table circle_games disable trigger stamp');
  await db.query(`update circle_games set updated_at = now() - interval '91 days' where id = $1`, [games.won]);
  await db.exec('alter table circle_games enable trigger stamp');
  await asService(db)('select sweep()');
  const left = await ann.ask<{ id: string; status: string }>('select id, status from circle_games');
  const statusOf = Object.fromEntries(left.map(({ id, status }) => [id, status]));
  // In the order of games above: closed, closed, kept, closed, and deleted, which reads as
  // undefined. The leaderboard still counts Ben's win after the row has gone.
  expect(Object.values(games).map((id) => statusOf[id])).toEqual([
    'abandoned',
    'abandoned',
    'active',
    'abandoned',
    undefined,
  ]);
  expect(await ben.ask('select kind, wins from circle_leaderboard($1)', [circle.id])).toContainEqual({
    kind: 'ayo',
    wins: 1,
  });
});

it('deals a room nothing twice while there is something new, and nothing from the game before', async () => {
  const [ann] = await people(db, 'Ann');
  const firsts = new Set<string>();
  for (let n = 0; n < 60; n++) {
    const circle = await room(db, 'friends', [ann]);
    // Sizes go from 20 to 60 by tens. Eight games of 10 take 80, more than the largest size, so
    // every room comes to the point where nothing new is left.
    const size = 20 + (n % 5) * 10;
    const items = Array.from({ length: size }, (_, item) => item + 1);
    const seen = new Set<number>();
    let before: number[] = [];
    for (let game = 0; game < 8; game++) {
      const { rows } = await db.query<{ dealt: number[] }>(`select private.deal($1, 'words', $2, 10) as dealt`, [
        circle.id,
        items,
      ]);
      const dealt = rows[0]?.dealt ?? [];
      expect(new Set(dealt).size).toBe(10);
      // With 20 items the first two games use up everything. The third may not repeat the second,
      // so it can only be the ten of the first.
      expect(dealt.filter((item) => before.includes(item))).toEqual([]);
      expect(dealt.filter((item) => !seen.has(item))).toHaveLength(Math.min(10, size - seen.size));
      for (const item of dealt) seen.add(item);
      if (game === 0) firsts.add(dealt.join());
      before = dealt;
    }
  }
  // The joined text keeps the order too, so the first deal has to differ between all 60 rooms.
  expect(firsts.size).toBe(60);
});

it('gives the last seat to one of two who press at once, and the same rematch to both players', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  for (let round = 0; round < 5; round++) {
    const game = await call(ann, 'start_circle_game', circle.id, 'tictactoe');
    // Both calls go out before either has answered. One gets the seat, null being no refusal, and
    // the other finds the game full.
    const refusals = await Promise.all([ben, cleo].map((by) => refusalOf(call(by, 'join_circle_game', game))));
    expect(new Set(refusals)).toEqual(new Set([null, 'not_open']));
    const other = refusals[0] === null ? ben : cleo;
    expect((await read(game)).players).toEqual([ann.id, other.id]);
    await call(other, 'leave_circle_game', game);
    const [next, same] = await Promise.all([ann, other].map((by) => call(by, 'rematch_circle_game', game)));
    expect(same).toBe(next);
    await call(ann, 'leave_circle_game', next);
  }
});

it('loses and doubles no move when six act at once and two of them leave the room', async () => {
  const all = await people(db, 'Ann', 'Ben', 'Cleo', 'Dora', 'Emil', 'Finn');
  const circle = await room(db, 'friends', all);
  const games: string[] = [];
  for (const n of [0, 1, 2]) {
    const game = await call(all[n] as Person, 'start_circle_game', circle.id, 'dice', null, n === 1);
    await wait(db, game, '5 seconds'); // or the next one would join it
    games.push(game);
  }
  const busy = async (work: Promise<unknown>[]) => new Set(await Promise.all(work.map(refusalOf)));
  expect(await busy(games.flatMap((game) => all.map((by) => call(by, 'join_circle_game', game))))).toEqual(
    new Set([null]),
  );
  await Promise.all(games.map((game, n) => call(all[n] as Person, 'begin_circle_game', game)));
  await wait(db, games[1] as string, '1 minute');
  // Each of the six rolls twice and checks the clock in all three games, 54 calls, while the last
  // two also leave the room. Any order may come out, so the refusals only have to be among the
  // words below.
  const refusals = await busy(
    all.flatMap((by, n) => [
      ...games.flatMap((game) => [
        call(by, 'roll_circle_dice', game),
        call(by, 'check_circle_clock', game),
        call(by, 'roll_circle_dice', game),
      ]),
      ...(n > 3 ? [call(by, 'leave_constellation', circle.id)] : []),
    ]),
  );
  const words = ['already_rolled', 'game_over', 'no_such_game', 'not_seated'];
  expect([...refusals].filter((refusal) => refusal !== null && !words.includes(refusal))).toEqual([]);
  for (const game of games) {
    const { status, board, progress, moves, scores } = await read(game);
    expect(status).not.toBe('active');
    // A lost or doubled roll would show here: moves has to equal the number of seats that rolled,
    // and each score the sum of that seat's two dice, so seat 2 has board[4] and board[5]. Dice
    // that are missing count 0.
    expect(moves).toBe(progress.filter(Boolean).length);
    expect(scores).toEqual(scores.map((_, seat) => (board[2 * seat] ?? 0) + (board[2 * seat + 1] ?? 0)));
  }
});
