/*
 * Plays the board and party games through the database's own functions and compares them with the
 * rules that the phones run in TypeScript. Some tests play whole games with random moves, others
 * feed the same cases to both sides and expect equal answers. All share one database and one
 * seeded row of chance, so a draw added or moved in one test changes the boards of those after it.
 * Several calls are sent at once on purpose, to see that a turn is taken once.
 */
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import type { Database } from '../../local/database/database';
import { ayoSowSteps } from '@/games/board/ayo/ayo';
import sowings from '@/games/board/ayo/cases.json';
import { checkWall, distance, parseBoard, wallFits } from '@/games/board/blockade/blockadeRules';
import steps from '@/games/board/blockade/cases.json';
import { bottleTarget } from '@/games/board/party-table/partyMaths';
import { begun, call, readGame, wait } from './gameKit';
import { freshDatabase, people, refusalOf, room } from './kit';

let db: Database;
beforeAll(async () => {
  db = await freshDatabase();
});
afterAll(() => db.close());

/** The same chance in each run. */
let state = 11;
/**
 * Gives a whole number from 0 to n - 1 and moves the state on. From 11 the state becomes
 * 1,032,213,998, about 0.24 of 2 ** 32, so below(6) gives 1. The product stays under 2 ** 53, so
 * no digits are lost before it is cut to 32 bits.
 */
const below = (n: number) => Math.floor(((state = (state * 1_664_525 + 1_013_904_223) >>> 0) / 2 ** 32) * n);
const sum = (numbers: readonly number[]) => numbers.reduce((all, one) => all + one, 0);

describe('ayo', () => {
  it('sows as phones do, and loses no seed before the end', async () => {
    const [ann, ben] = await people(db, 'Ann', 'Ben');
    const circle = await room(db, 'friends', [ann, ben]);
    for (let round = 0; round < 3; round++) {
      const game = await begun(db, circle.id, 'ayo', [ann, ben]);
      // Pits 0 to 5 belong to the first seat and 6 to 11 to the second, so Ann may not begin with
      // pit 6.
      expect(await refusalOf(call(ann, 'play_circle_move', game, 6))).toBe('illegal_move');
      let row = await readGame(db, game);
      while (row.status === 'active') {
        const seat = row.players.indexOf(row.turn) + 1;
        // Collects the filled pits on the side of whoever is in turn: pit 7 gives floor(7 / 6) =
        // 1, which is seat 2. Places 12 and 13 hold what each has won and are no pits to play.
        const legal = row.board.flatMap((seeds, pit) =>
          seeds > 0 && pit < 12 && Math.floor(pit / 6) === seat - 1 ? [pit] : [],
        );
        const pits = [0, 1].map(() => legal[below(legal.length)]); // two fingers at once, and one of them counts
        const by = seat === 1 ? ann : ben;
        const answers = await Promise.all(pits.map((pit) => refusalOf(call(by, 'play_circle_move', game, pit))));
        // A null stands for a call that was not refused. Exactly one may go through, also when
        // both fingers chose the same pit.
        expect(answers.filter((refusal) => refusal === null)).toHaveLength(1);
        const pit = pits[answers.indexOf(null)] as number;
        // Works the move out on the board from before it, so this must come before the row is read
        // again.
        const sown = ayoSowSteps(row.board, seat, pit).board;
        row = await readGame(db, game);
        // Place 14 keeps the last pit, counted from 1.
        expect(row.board[14]).toBe(pit + 1);
        // While the game goes on, the board must equal the phones' own. At the end seeds may lie
        // elsewhere than the sowing left them; then this compares the sowing with itself, and the
        // sum below does the checking.
        expect(row.status === 'active' ? row.board.slice(0, 14) : sown).toEqual(sown);
        expect(sum(row.board.slice(0, 14))).toBe(sum(sown));
      }
      // The first seat's store is place 12 and the second's 13. Equal stores make a draw without
      // winners.
      const [one = 0, two = 0] = row.board.slice(12, 14);
      const best = one === two ? [] : [one > two ? ann.id : ben.id];
      expect([row.status, row.winners]).toEqual([one === two ? 'draw' : 'won', best]);
    }
  });

  it('lets the next player watch the stones before the clock runs', async () => {
    const [ann, ben] = await people(db, 'Ann', 'Ben');
    const circle = await room(db, 'friends', [ann, ben]);
    const game = await begun(db, circle.id, 'ayo', [ann, ben], { timed: true });
    await call(ann, 'play_circle_move', game, 0);
    const { turn, board } = await readGame(db, game);
    // The first filled pit on Ben's side. The board is read after Ann's move, since her stones may
    // have reached it.
    const pit = board.findIndex((seeds, at) => at > 5 && seeds > 0);
    expect(turn).toBe(ben.id);
    // Counts the stones that are laid one by one, for the time they take to watch is added to the
    // clock.
    const placed = ayoSowSteps(board, 2, pit).steps.filter(({ kind }) => kind === 'sow').length;
    await call(ben, 'play_circle_move', game, pit);
    const { deadline } = await readGame(db, game);
    const seconds = (Date.parse(String(deadline)) - Date.now()) / 1000;
    // Each stone adds 0.4 seconds. With 5 stones the time left must lie between 27 and 33 seconds,
    // which leaves room for the time the calls take.
    expect(seconds).toBeGreaterThan(25 + placed * 0.4);
    expect(seconds).toBeLessThan(31 + placed * 0.4);
  });
});

describe('blockade', () => {
  // Walls begin at place 15 of the board. Their thousands are cut off, so 2104 is wall 104, the
  // form in which the rules take it.
  const walls = (board: readonly number[]) => board.slice(15).map((wall) => wall % 1000);

  it('always leaves everybody a way, and whoever is in turn a move', async () => {
    const four = await people(db, 'Ann', 'Ben', 'Cleo', 'Dan');
    const circle = await room(db, 'friends', four);
    const game = await call(four[0], 'start_blockade', circle.id, true, 6, true);
    for (const other of four.slice(1)) await call(other, 'join_circle_game', game);
    await call(four[0], 'begin_circle_game', game);
    let row = await readGame(db, game);
    // After the 6 come the cells of the four seats, counted row by row on nine by nine: 76 is row
    // 8, column 4. Then come the walls that each has left, 6 apiece.
    expect(row.board).toEqual([6, 76, 4, 36, 44, 6, 6, 6, 6, 0, 0, 0, 0, 0, 0]);
    for (let step = 0; row.status === 'active'; step++) {
      // A game that never ends fails here instead of running on.
      expect(step).toBeLessThan(500);
      const by = four.find(({ id }) => id === row.turn) as (typeof four)[0];
      const seat = row.players.indexOf(by.id) + 1;
      // The cells are handed over as an array that SQL counts from 1, so place s is seat s. Seats
      // with a cell below 0 are out of play and need no way.
      const { rows } = await db.query<{ targets: number[]; ways: number[] }>(
        `select private.bk_targets($1, $2, $3) as targets,
           array(select private.bk_way($2, ($1::int[])[s], s) from generate_series(1, 4) s where ($1::int[])[s] >= 0) as ways`,
        [row.board.slice(1, 5), walls(row.board), seat],
      );
      const { targets = [], ways = [] } = rows[0] ?? {};
      // A way below 0 means that somebody is shut in, which no accepted wall may cause.
      expect(ways.every((way) => way >= 0)).toBe(true);
      let counted = [by];
      // Once in the game nobody moves. Two minutes go by and the clock is asked to act, and the
      // game must still go on to its end.
      if (step === 20) {
        await wait(db, game, '2 minutes');
        await call(four[0], 'check_circle_clock', game);
      } else if (below(3) === 0 || targets.length === 0) {
        // The wall may well be illegal, so a refusal is passed over. The turn then stays where it
        // is and the next step draws again. Somebody without a target can do no more than this.
        await refusalOf(call(by, 'bk_wall', game, row.moves, 100 + below(2) * 100 + below(8) * 10 + below(8)));
      } else {
        const wayFrom = (cell: number) => distance(walls(row.board), cell, seat);
        // For 200 steps one of the three nearest cells is drawn, which brings pawns together and
        // makes odd positions. After that the nearest is taken, so that the game comes to an end.
        const place = step < 200 ? below(Math.min(3, targets.length)) : 0; // they would wander about for ever
        const to = targets.sort((a, b) => wayFrom(a) - wayFrom(b))[place];
        const seated = four.filter(({ id }) => row.players.includes(id));
        // Everybody seated sends the same step at once with the same count of moves. When the
        // right one has gone through, the count is out of date, so the player who is then in turn
        // is refused as well.
        const all = await Promise.all(seated.map((one) => refusalOf(call(one, 'bk_step', game, row.moves, to))));
        counted = seated.filter((_, place) => all[place] === null);
      }
      expect(counted).toEqual([by]);
      row = await readGame(db, game);
    }
    // The game must be won, and not merely left or called off.
    expect(row.status).toBe('won');
    expect(sum(row.progress)).toBe(row.moves); // the last screen tells the winner how many were theirs
  });

  it('lets the two begin by turns, whoever of them asks for another game', async () => {
    const [ann, ben] = await people(db, 'Ann', 'Ben');
    const circle = await room(db, 'friends', [ann, ben]);
    let game = await call(ann, 'start_blockade', circle.id, false, 6, false);
    await call(ben, 'join_circle_game', game);
    const first: unknown[] = [];
    for (const by of [ann, ann, ben, ben]) {
      // Ends the running game before the rematch is asked for. Ann began the very first one, so
      // Ben begins the next, whoever asks.
      await call(by, 'leave_circle_game', game);
      game = await call(by, 'rematch_circle_game', game);
      first.push((await readGame(db, game)).turn);
    }
    expect(first).toEqual([ben.id, ann.id, ben.id, ann.id]);
  });

  it('refuses what the rules refuse, each by its name', async () => {
    const [ann, ben] = await people(db, 'Ann', 'Ben');
    const circle = await room(db, 'friends', [ann, ben]);
    const game = await call(ann, 'start_blockade', circle.id, false, 6, false);
    await call(ben, 'join_circle_game', game);
    expect(await refusalOf(call(ben, 'bk_step', game, 0, 13))).toBe('not_your_turn');
    // From 76 to 67 is one row straight on, so the cell is not the fault. The count says 1 while
    // no move has been made, which refuses a tap meant for another position.
    expect(await refusalOf(call(ann, 'bk_step', game, 1, 67))).toBe('not_this_question');
    // 66 lies diagonally from 76, 81 and -1 lie outside the cells 0 to 80, and null is no cell.
    for (const cell of [66, 81, -1, null])
      expect(await refusalOf(call(ann, 'bk_step', game, 0, cell))).toBe('illegal_move');
    // The last two digits of a wall run from 0 to 7 and the hundreds are 1 or 2. So 108 and 180
    // reach over the edge, and 300 and 0 are of no known kind.
    for (const wall of [108, 180, 300, 0, null])
      expect(await refusalOf(call(ann, 'bk_wall', game, 0, wall))).toBe('illegal_move');
    // Puts four walls on the board without playing them. Wall 207 fits beside them but would leave
    // somebody without a way, so it gets a name of its own.
    await db.query(`update circle_games set board = board || array[2100, 2102, 2104, 2106] where id = $1`, [game]);
    expect(await refusalOf(call(ann, 'bk_wall', game, 0, 207))).toBe('sealed_in');
    await call(ann, 'bk_wall', game, 0, 133);
    // SQL counts from 1, so board[7] is place 6 here: the walls that the second seat, Ben, has
    // left. It is his turn after Ann's wall, with the count at 1.
    await db.query('update circle_games set board[7] = 0 where id = $1', [game]);
    expect(await refusalOf(call(ben, 'bk_wall', game, 1, 155))).toBe('no_walls_left');
  });
});

it('moves by the same rules as phones', async () => {
  // The cases lie beside the phones' rules, each with the board expected after the move. Sorting
  // by the ordinality keeps the answers in the order of the cases, for they are compared by place.
  const { rows: sown } = await db.query<{ after: number[] }>(
    `select (private.ayo_sow(array(select e::int from jsonb_array_elements_text(c -> 'board') e), (c ->> 'seat')::int, (c ->> 'pit')::int)).board as after
     from jsonb_array_elements($1::jsonb) with ordinality x (c, i) order by i`,
    [JSON.stringify(sowings)],
  );
  expect(sown.map(({ after }) => after)).toEqual(sowings.map(({ after }) => after));
  // Hands over all the pawns, since the targets are asked for with the others on the board, but
  // measures the way of the seat in question.
  const { rows: stepped } = await db.query<{ targets: number[]; distance: number }>(
    `select private.bk_targets(at, walls, seat) as targets, private.bk_way(walls, at[seat], seat) as distance
     from jsonb_array_elements($1::jsonb) with ordinality x (c, i),
       lateral (
         select array(select e::int from jsonb_array_elements_text(c -> 'at') e) as at,
           array(select e::int from jsonb_array_elements_text(c -> 'walls') e) as walls, (c ->> 'seat')::int as seat
       ) y
     order by i`,
    [JSON.stringify(steps)],
  );
  expect(stepped).toEqual(steps.map(({ targets, distance }) => ({ targets, distance })));
});

it('lays walls and points the bottle by the same rules as phones', async () => {
  // Digits run to 8, one more than a wall may have, so that some codes reach over the edge.
  const code = () => 100 + below(2) * 100 + below(9) * 10 + below(9);
  const tries = Array.from({ length: 300 }, () => {
    const walls: number[] = [];
    for (let tried = below(60); tried > 0; tried--) {
      // Tests whether a wall fits, but not whether it shuts somebody in, so some boards are sealed
      // before the last wall is tried.
      const wall = code();
      if (wallFits(walls, wall)) walls.push(wall);
    }
    // From -1 to 80, where -1 is a seat without a pawn.
    const at = Array.from({ length: 4 }, () => below(82) - 1);
    return { walls, at, wall: code() };
  });
  // The function for open ways takes a whole game, so a record is built around the board alone. It
  // holds the 10 and the four cells, and the walls go in apart.
  const { rows: laid } = await db.query<{ fits: boolean; after: boolean }>(
    `select private.bk_fits(walls, wall) as fits, private.bk_open(g, walls || wall) as after
     from jsonb_array_elements($1::jsonb) with ordinality x (c, i),
       lateral (
         select array(select e::int from jsonb_array_elements_text(c -> 'at') e) as at,
           array(select e::int from jsonb_array_elements_text(c -> 'walls') e) as walls, (c ->> 'wall')::int as wall
       ) y,
       lateral (select (jsonb_populate_record(null::circle_games, jsonb_build_object('board', array[10] || at))).*) g
     order by i`,
    [JSON.stringify(tries)],
  );
  const said = tries.map(({ walls, at, wall }) => {
    // The 1 after the cells is one wall in hand for seat 1, so that the wall is judged by its
    // place and not refused for want of walls.
    const check = checkWall({ ...parseBoard([10, ...at, 1]), walls }, 1, wall);
    return check.ok ? 'ok' : check.why;
  });
  // Makes sure that the random boards reach all three answers. Without it both sides could agree
  // on cases that never seal anybody in.
  expect(new Set(said)).toEqual(new Set(['ok', 'illegal', 'sealed']));
  // Fit is asked first, as on the phones: a wall that doesn't fit is illegal, whatever it would
  // close.
  expect(laid.map(({ fits, after }) => (!fits ? 'illegal' : after ? 'ok' : 'sealed'))).toEqual(said);

  const tables = Array.from({ length: 100 }, () => {
    // From 2 to 8 seats, about a quarter of them empty, since below(4) gives 0 once in four. The
    // spinner is counted from 1 and may fall on an empty seat too.
    const players = Array.from({ length: 2 + below(7) }, () => (below(4) ? crypto.randomUUID() : null));
    return { players, seed: below(1_000_000), spinner: 1 + below(players.length) };
  });
  const { rows: spun } = await db.query<{ target: number }>(
    `select private.bottle_target(
         (c ->> 'seed')::int, array(select e::uuid from jsonb_array_elements_text(c -> 'players') e), (c ->> 'spinner')::int
       ) as target
     from jsonb_array_elements($1::jsonb) with ordinality x (c, i) order by i`,
    [JSON.stringify(tables)],
  );
  expect(spun.map(({ target }) => target)).toEqual(
    tables.map(({ seed, players, spinner }) => bottleTarget(seed, players, spinner)),
  );
});

it('takes a start asked twice for one, and another choice for another', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const [circle, us] = [await room(db, 'friends', [ann, ben]), await room(db, 'couple', [ann, ben])];
  const duel = await call(ann, 'start_blockade', circle.id, false, 10, false);
  expect(await call(ann, 'start_blockade', circle.id, false, 10, false)).toBe(duel);
  const four = await call(ann, 'start_blockade', circle.id, true, 10, false);
  // Looks the game up, for a new id alone would not show that it has four seats.
  expect((await db.query('select id from circle_games where seats = 4 and id = $1', [four])).rows).toHaveLength(1);

  const long = await call(ann, 'start_blockade', us.id, false, 10, false);
  const short = await call(ann, 'start_blockade', us.id, false, 6, false);
  expect((await readGame(db, short)).board[0]).toBe(6);
  // Returns to the first game although the short one is newer, so the size asked for decides and
  // not the age.
  expect(await call(ann, 'start_blockade', us.id, false, 10, false)).toBe(long);

  const story = await call(ann, 'start_story_chain', us.id, 2, 'It was late.');
  expect(await call(ann, 'start_story_chain', us.id, 2, 'It was early.')).toBe(story);
  // The second start keeps the story but replaces its opening, so there is one line and not two.
  expect(await ben.ask('select body from sc_lines($1)', [story])).toEqual([{ body: 'It was early.' }]);
});

describe('a table', () => {
  it('goes round with truth or dare, and with the bottle after whoever spun', async () => {
    const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
    const circle = await room(db, 'friends', [ann, ben, cleo]);
    const everybody = [ann, ben, cleo] as const;
    await call(ben, 'set_party_tier', circle.id, 'bold');
    // Three friends can't choose spicy; a later test reaches it in a couple's room.
    expect(await refusalOf(call(ben, 'set_party_tier', circle.id, 'spicy'))).toBe('no_such_tier');

    const table = await begun(db, circle.id, 'truthdare', [ann, ben, cleo]);
    expect(await refusalOf(call(ben, 'party_choose', table, 'truth'))).toBe('not_your_turn');
    // It is Ann's turn, but she has chosen neither truth nor dare, so nothing can be done yet.
    expect(await refusalOf(call(ann, 'party_done', table, true))).toBe('not_now');
    const prompt = await call<number>(ann, 'party_choose', table, 'dare');
    // The hundreds tell what pile a card is from: a bold dare such as 312 gives 3.
    expect(Math.floor(prompt / 100)).toBe(3);
    expect(await call(ann, 'party_swap', table)).not.toBe(prompt);
    await call(ann, 'party_done', table, false);
    expect(await readGame(db, table)).toMatchObject({ turn: ben.id, board: [1, 0, 0, 0, 0, 0, 2, 0, 3, 1] });
    await call(ben, 'leave_circle_game', table);
    // Ben leaves while he is in turn. The turn passes to Cleo and the table goes on with two.
    expect(await readGame(db, table)).toMatchObject({ turn: cleo.id, status: 'active' });
    await call(cleo, 'end_table_game', table);
    expect(await readGame(db, table)).toMatchObject({ status: 'abandoned', ended_by: cleo.id });

    const bottle = await begun(db, circle.id, 'bottle', [ann, ben, cleo]);
    // The turn goes round the seats and not to whoever the bottle chose. The fourth spin shows
    // that it comes back to Ann.
    for (const spinner of [ann, ben, cleo, ann]) {
      expect((await readGame(db, bottle)).turn).toBe(spinner.id);
      const target = await call<number>(spinner, 'spin_bottle', bottle);
      // The target is a seat counted from 1, hence the 1 taken off. It is the chosen one, not the
      // spinner, who picks and finishes the card.
      const chosen = everybody[target - 1] as typeof ann;
      expect(chosen).not.toBe(spinner);
      await call(chosen, 'party_choose', bottle, 'truth');
      await call(chosen, 'party_done', bottle, true);
      expect((await readGame(db, bottle)).board.slice(0, 5)).toEqual([0, 0, 0, 0, target]); // it stays as it lies
    }
  });

  it('takes a spicy card off both screens as soon as one of them no longer wants it', async () => {
    const [ann, ben] = await people(db, 'Ann', 'Ben');
    const us = await room(db, 'couple', [ann, ben]);
    await call(ann, 'set_spicy', us.id, true);
    const table = await call(ann, 'start_couple_table', us.id, 'truthdare');
    expect(await call(ben, 'start_couple_table', us.id, 'truthdare')).toBe(table);
    // Ann alone has said yes, so the card comes from the lowest hundred. After Ben's yes below, a
    // swap brings one above 400.
    expect(await call<number>(ann, 'party_choose', table, 'truth')).toBeLessThan(100);
    await call(ben, 'set_spicy', us.id, true);
    expect(await call<number>(ann, 'party_swap', table)).toBeGreaterThan(400);
    const [party] = await ben.ask('select * from party_state($1)', [us.id]);
    expect(party).toMatchObject({ tier: 'spicy', spicy_mine: true, spicy_partner: true });
    await call(ben, 'set_spicy', us.id, false);
    const { board } = await readGame(db, table);
    // Place 2 holds the card. Ben's no has to replace it at once with one below 100, without a
    // swap by either of them.
    expect([board[3], Math.floor((board[2] as number) / 100)]).toEqual([1, 0]);

    for (let round = 0; round < 5; round++) {
      await call(ben, 'set_spicy', us.id, true);
      // Sent together, since either may win. If the swap comes first, its spicy card must be taken
      // away again; if it comes second, it must already know of Ben's no.
      await Promise.all([call(ann, 'party_swap', table), call(ben, 'set_spicy', us.id, false)]);
      expect((await readGame(db, table)).board[3]).toBe(1); // whichever came first
    }
  });
});

it('rolls for a couple alone, and keeps both their rolls in one order', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const us = await room(db, 'couple', [ann, ben]);
  expect(await call(ann, 'roll_dice', us.id, 'date', 1)).toHaveLength(2);
  expect(await call(ben, 'roll_dice', us.id, 'dice', 3)).toHaveLength(3);
  await call(ann, 'roll_own_dice', us.id, [' Thai ', 'Pizza']);
  // Too few choices, an empty one, one of 41 characters, a null among them and no list at all.
  // None may leave a roll behind, as the three kinds read below show.
  for (const bad of [['One'], ['', 'Two'], ['x'.repeat(41), 'Two'], [null, 'Two'], null]) {
    expect(await refusalOf(call(ann, 'roll_own_dice', us.id, bad))).toBe('bad_choices');
  }
  expect(await refusalOf(call(ann, 'roll_dice', us.id, 'dice', 4))).toBe('illegal_move');
  expect(await refusalOf(call(cleo, 'roll_dice', us.id, 'talk', 1))).toBe('not_in_this_couple');
  // Ben reads the rolls of both. His stands between Ann's two, in the order in which they were
  // made.
  const seen = await ben.ask<{ kind: string; options: string[] | null }>(
    'select kind, options from couple_rolls order by created_at',
  );
  expect(seen.map(({ kind }) => kind)).toEqual(['date', 'dice', 'custom']);
  // The spaces around a choice are gone from what is kept.
  expect(seen[2]?.options).toEqual(['Thai', 'Pizza']);
  expect(await cleo.ask('select from couple_rolls')).toEqual([]);
});
