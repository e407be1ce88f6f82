/*
 * Plays the party games of a circle and of a couple against a real database, through the same
 * procedures that players call. One table describes each circle game by how it starts, moves on,
 * scores and what it may reveal, and a single randomised test plays every entry to its end,
 * checking after each step that nobody is told too much. The tests after it pin exact outcomes of
 * single games. A test makes its own people and room, has them join in a fixed order because seats
 * follow it, and moves stored times back instead of waiting.
 */
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import type { Database } from '../../local/database/database';
import { call, type GameRow, readGame, wait } from './gameKit';
import { freshDatabase, people, type Person, refusalOf, room } from './kit';

let db: Database;
beforeAll(async () => {
  db = await freshDatabase();
});
afterAll(() => db.close());

/** The same chance in each run. */
function seeded(seed: number) {
  // The generator keeps 32 bits of state. The product stays under 2 ** 53, so no digits are lost
  // before >>> 0 cuts it down. Seed 1 gives 1015568748, which is about 0.236, so below(6) is 1 and
  // below(3) is 0.
  let state = seed;
  const next = () => (state = (state * 1_664_525 + 1_013_904_223) >>> 0) / 2 ** 32;
  return {
    below: (n: number) => Math.floor(next() * n),
    one: <T>(of: readonly T[]) => of[Math.floor(next() * of.length)] as T,
  };
}

type Row = Record<string, unknown>;
/**
 * A procedure's name cannot be a query parameter, so it is pasted into the text; pass only names
 * written in this code. The game's id goes in as a parameter.
 */
const lists = async (by: Person, procedure: string, game: string) =>
  by.ask<Row>(`select * from ${procedure}($1)`, [game]);

/**
 * Adds two people after the named ones and cuts them off again. The watcher is in the room but
 * takes no seat, and the stranger is not even in the room.
 */
async function circleOf(...names: string[]) {
  const all = await people(db, ...names, 'Watcher', 'Stranger');
  const players = all.slice(0, -2);
  const [watcher, stranger] = all.slice(-2) as [Person, Person];
  const circle = await room(db, 'friends', [watcher, ...players]);
  return { players: players as [Person, Person, Person, ...Person[]], watcher, stranger, circle };
}

/**
 * Joins run one after another, since the order of arrival decides the seats: the host has seat 1,
 * the next person seat 2. Run side by side, they would make seat numbers in the tests unreliable.
 */
async function gather(game: string, [host, ...others]: readonly Person[]) {
  for (const other of others) await call(other, 'join_circle_game', game);
  await call(host as Person, 'begin_circle_game', game);
}

/** Whether this person may be told this now. */
type MayKnow = (told: Row, game: GameRow, by: Person) => boolean;

/**
 * What the shared test needs to know of a game. An entry without scoreOf has its scores left
 * unchecked, and one without rest uses four hours.
 */
type Kind = {
  start: (host: Person, circle: string) => Promise<string>;
  next: string;
  /** What can be read of it beside its row. */
  lists: Record<string, MayKnow>;
  /** How long everybody rests now and then. */
  rest?: string;
  /** What a player's score must be, by what was chosen. */
  scoreOf?: (player: string, told: Record<string, Row[]>) => number;
  /** Something that this player might do now, sensible or not. */
  move: (
    by: Person,
    game: string,
    round: number,
    players: readonly Person[],
    chance: ReturnType<typeof seeded>,
  ) => unknown;
};

const isOver = ({ status }: GameRow) => status !== 'active';
/**
 * Seats count from 1, as they do on the board. Somebody who is not in the game gets 0, because
 * indexOf gives -1.
 */
const seatOf = ({ players }: GameRow, user: unknown) => players.indexOf(user as string) + 1;
/** A vote, side or guess: one's own, or that of a stage that is over. */
const ownOrShown =
  (shows: (game: GameRow) => boolean): MayKnow =>
  ({ round, user_id }, game, by) =>
    user_id === by.id || (round as number) < game.round || shows(game);

/**
 * With satisfies, the entries are checked against Kind but keep their own keys, so later tests can
 * call the start of one game by name.
 */
const kinds = {
  'most likely': {
    start: (host, circle) => call(host, 'start_most_likely', circle, 'chaos'),
    next: 'ml_next',
    lists: { ml_tally: ownOrShown(({ board }) => board[1] === 1) },
    move: (by, game, round, players, chance) => call(by, 'ml_vote', game, round, chance.one(players).id),
    // One point for each round in which nobody had more votes than this player. With 2 votes
    // against 1 only the first scores; with 2 against 2 both do.
    scoreOf: (player, { ml_tally: tally = [] }) =>
      tally.filter(
        ({ round, target, votes }) =>
          target === player && tally.every((other) => other.round !== round || Number(other.votes) <= Number(votes)),
      ).length,
  },
  'this or that': {
    start: (host, circle) => call(host, 'start_this_or_that', circle, 'mixed'),
    next: 'tt_next',
    lists: { tt_picks: ownOrShown(({ board }) => board[1] === 1) },
    // Draws 0, 1 or 2.
    move: (by, game, round, _, chance) => call(by, 'tt_pick', game, round, chance.below(3)),
  },
  'would you rather': {
    start: (host, circle) => call(host, 'start_would_you_rather', circle),
    next: 'wr_next',
    lists: { wr_picks: ownOrShown(({ board }) => board[0] === 1) },
    // Three times in four this picks a side, otherwise it tries to switch, whether or not there is
    // a pick to change.
    move: (by, game, round, _, chance) =>
      chance.below(4) ? call(by, 'wr_pick', game, round, chance.below(2)) : call(by, 'wr_switch', game, round),
  },
  'two truths': {
    start: (host, circle) => call(host, 'start_circle_game', circle, 'truths', null, false),
    next: 'tl_next',
    lists: {
      // With writer 2 in stage 1, lines of seat 1 must show their lie, those of seat 2 must hold
      // null there, and those of seat 3 must not come at all. Once the stage changes, seat 2 must
      // show its lie too. One's own lines are exempt.
      tl_lines: ({ user_id, lie }, game, by) => {
        const [stage, writer = 0] = game.board;
        const isGuessed = stage === 1 && seatOf(game, user_id) === writer;
        return user_id === by.id || (seatOf(game, user_id) <= writer && (lie === null) === isGuessed);
      },
      // Another person's guess is secret only while the stage is 1 and the guess is about the
      // writer whose turn it is.
      tl_guesses: ({ user_id, subject }, game, by) =>
        user_id === by.id || game.board[0] !== 1 || seatOf(game, subject) !== game.board[1],
    },
    // Moves ignore whose turn it is. A lie numbered 4 can come up too, though there are just three
    // lines.
    move: (by, game, round, _, chance) =>
      chance.below(2)
        ? call(by, 'tl_write', game, 'I swim', 'I sing', 'I fly', 1 + chance.below(4))
        : call(by, 'tl_guess', game, round, 1 + chance.below(3)),
    // The writer scores for each guess that fell on a true line, so a guess at the lie adds
    // nothing here.
    scoreOf: (player, { tl_lines: lines = [], tl_guesses: guesses = [] }) =>
      guesses.filter(
        ({ subject, pick }) =>
          subject === player && lines.some(({ user_id, n, lie }) => user_id === player && n === pick && lie === false),
      ).length,
  },
  story: {
    start: (host, circle) => call(host, 'start_story_chain', circle, 2, 'It was late.'),
    next: 'sc_next',
    lists: {
      // A line may be listed with a null body at any time. Its text may be read only after the
      // end, or by the person whose turn it is when it is the line of the current round.
      sc_lines: ({ n, body }, game, by) => body === null || isOver(game) || (n === game.round && game.turn === by.id),
    },
    move: (by, game, round, _, chance) =>
      chance.below(5) ? call(by, 'sc_write', game, round, 'And then…') : call(by, 'sc_nudge', game),
  },
  'draw and guess': {
    start: (host, circle) => call(host, 'start_circle_game', circle, 'draw', null, false),
    next: 'dg_next',
    lists: {
      // A row with neither the choices nor the word is fine for anybody. Otherwise the reader must
      // be the one who draws, or the drawing must be over.
      dg_word: ({ words, word }, game, by) =>
        (words === null && word === null) ||
        seatOf(game, by.id) === game.board[1] ||
        isOver(game) ||
        game.board[0] === 2,
      dg_strokes: () => true,
      // Wrong guesses are open to all. The text of a close one is for its guesser and the person
      // drawing, and the text of a right one must be null even for them.
      dg_feed: ({ verdict, body, user_id }, game, by) =>
        verdict === 'wrong' ||
        body === null ||
        (verdict === 'close' && (user_id === by.id || seatOf(game, by.id) === game.board[1])),
    },
    // The list holds functions, so only the drawn one is called. Some inputs are bad on purpose:
    // coordinates can pass 1000, and a guess can be 9000 letters long.
    move: (by, game, round, _, chance) =>
      chance.one([
        () => call(by, 'dg_pick', game, round, 1 + chance.below(3)),
        () => call(by, 'dg_stroke', game, round, 1 + chance.below(5), [0, 0, chance.below(1100), 500]),
        () => call(by, 'dg_guess', game, round, chance.below(2) ? 'a cat' : 'cat'.repeat(3_000)),
        () => call(by, 'dg_undo', game, round),
      ])(),
  },
  'hot and cold': {
    start: (host, circle) => call(host, 'start_hotcold', circle, false, 500),
    next: 'check_circle_clock',
    lists: {
      // The procedure returns one JSON value in a column of its own name. Searching its whole text
      // for lat or lng also catches a place nested deep inside, and the hider must get no
      // distance.
      hc_state: ({ hc_state: state }, game, by) => {
        const { metres } = state as { metres?: number | null };
        return !/lat|lng/.test(JSON.stringify(state)) && (seatOf(game, by.id) !== game.board[1] || !metres);
      },
    },
    rest: '20 seconds',
    // Places lie up to 39 metres north of one point, near enough for a claim to succeed at times.
    // The seat to confirm is drawn from the whole range, the hider's own included.
    move: (by, game, _, players, chance) =>
      chance.one([
        () => call(by, 'hc_fix', game, 6.5 + chance.below(40) / 111_195, 3.4, 5),
        () => call(by, 'hc_found', game),
        () => call(by, 'hc_ping', game),
        () => call(by, 'hc_confirm', game, 1 + chance.below(players.length), chance.below(2) === 0),
      ])(),
  },
} satisfies Record<string, Kind>;

/**
 * A watcher, or a player who has left, may be refused outright, which counts as being told
 * nothing. Any other error is thrown on, so a broken procedure cannot pass as an empty list.
 */
const nothingWithoutSeat = (why: Error): Row[] => {
  if (why.message !== 'not_seated') throw why;
  return [];
};

describe.each<[string, Kind]>(Object.entries(kinds))('%s', (_, kind) => {
  it('ends whatever the players do, and tells nobody what they may not know yet', async () => {
    // Two fixed seeds give two different games that are drawn the same way in each run.
    for (const seed of [1, 2]) {
      const chance = seeded(seed);
      const { players, watcher, stranger, circle } = await circleOf('Ann', 'Ben', 'Cleo', 'Dan');
      const [late] = await people(db, 'Late');
      const game = await kind.start(players[0], circle.id);
      await gather(game, players);
      // A copy, because somebody is taken off it later. The full list of players still serves for
      // looking, so the one who left is checked as well.
      const seated = [...players];
      let row = await readGame(db, game);
      // Judges by the row read last, so the row must be fresh. Comparing the forbidden rows with
      // an empty list prints them when the test fails.
      async function lookAsAny() {
        const by = chance.one([watcher, ...players]);
        for (const [list, mayKnow] of Object.entries(kind.lists)) {
          const told = await lists(by, list, game).catch(nothingWithoutSeat);
          expect(told.filter((each) => !mayKnow(each, row, by))).toEqual([]);
        }
      }
      for (let step = 0; row.status === 'active'; step++) {
        // Stops a game that would never end. Without this limit the loop would run until the test
        // timed out, with no hint of the cause.
        expect(step).toBeLessThan(1500);
        const by = chance.one(seated);
        // One player leaves in the middle, so that empty seats are covered too. The last in the
        // list goes, so the host stays.
        if (step === 25) {
          await call(seated.pop() as Person, 'leave_circle_game', game);
        } else if (chance.below(6) === 0) {
          // About one step in six lets time run out and asks the game to move on. Without it, a
          // game waiting for an idle player might never finish.
          await wait(db, game, kind.rest ?? '4 hours');
          await call(by, kind.next, game);
        } else {
          // Moves are random and many are refused. Either result is fine here, so it is dropped;
          // what matters is the state afterwards.
          await refusalOf(Promise.resolve(kind.move(by, game, row.round, seated, chance)));
        }
        // Has to come before the look. Judged by the row from before the move, something just
        // revealed would seem to be a leak.
        row = await readGame(db, game);
        await lookAsAny();
      }
      expect(['won', 'abandoned']).toContain(row.status);
      const told: Record<string, Row[]> = {};
      // The watcher reads the lists after the end, when nothing in them should be hidden any more,
      // so the scores can be worked out from them.
      for (const list of kind.scoreOf ? Object.keys(kind.lists) : []) told[list] = await lists(watcher, list, game);
      // Seats that were given up, and games without scoreOf, fall back to the stored score and so
      // compare equal to themselves. A worked-out score of 0 is kept, since ?? replaces only null
      // and undefined.
      const fit = row.players.map((player, seat) => (player && kind.scoreOf?.(player, told)) ?? row.scores[seat]);
      expect(row.scores).toEqual(fit);
      // Brings somebody into the room after the game is over. Being in the room now must not open
      // a game from before, so this person gets the same answer as the stranger.
      await db.query('select private.enter_room($1, $2, true, true, true, true)', [circle.id, late.id]);
      for (const list of Object.keys(kind.lists)) {
        for (const by of [stranger, late]) expect(await refusalOf(lists(by, list, game))).toBe('no_such_game');
      }
    }
  });
});

it('shows no vote before all have voted, and then one voter by name', async () => {
  const { players, watcher, circle } = await circleOf('Ann', 'Ben', 'Cleo');
  const [ann, ben, cleo] = players;
  const game = await kinds['most likely'].start(ann, circle.id);
  await gather(game, players);
  await call(cleo, 'ml_vote', game, 0, ann.id); // the first vote, and the last to be told
  await call(ann, 'ml_vote', game, 0, ben.id);
  // Sending the same vote again is accepted and, as the tally of 2 shows, not counted twice. Only
  // a different choice is refused.
  await call(ann, 'ml_vote', game, 0, ben.id);
  expect(await refusalOf(call(ann, 'ml_vote', game, 0, cleo.id))).toBe('already_answered');
  expect(await refusalOf(call(watcher, 'ml_vote', game, 0, ben.id))).toBe('not_seated');
  expect(await refusalOf(call(ben, 'ml_vote', game, 0, watcher.id))).toBe('illegal_move');
  // Two of three have voted, and the one still to vote sees no rows at all, not even a count.
  expect(await lists(ben, 'ml_tally', game)).toEqual([]);
  expect((await readGame(db, game)).scores).toEqual([0, 0, 0]);
  // The last vote closes the round: two for Ben, one for Ann, and so one point for Ben.
  await call(ben, 'ml_vote', game, 0, ben.id);
  const tally = await lists(watcher, 'ml_tally', game);
  expect(tally.map(({ target, votes }) => [target, votes])).toEqual([
    [ben.id, 2],
    [ann.id, 1],
  ]);
  expect(tally.filter(({ spotlight_by }) => spotlight_by)).toHaveLength(1);
  expect(await readGame(db, game)).toMatchObject({ scores: [0, 1, 0], progress: [1, 1, 1] });
});

it('neither votes for an empty seat nor lets it win', async () => {
  const { players, circle } = await circleOf('Ann', 'Ben', 'Cleo', 'Dan');
  const [ann, ben] = players;
  const game = await kinds['most likely'].start(ann, circle.id);
  await gather(game, players);
  for (const by of players) await call(by, 'ml_vote', game, 0, ben.id);
  await call(ben, 'leave_circle_game', game);
  // Jumps to round 9 with voting open and no deadline. SQL arrays count from 1, so board[2] here
  // is board[1] in the rows read above.
  await db.query('update circle_games set round = 9, board[2] = 0, deadline = null where id = $1', [game]);
  // Ben's seat now holds null, so a null target would match it if it were not refused.
  expect(await refusalOf(call(ann, 'ml_vote', game, 9, null))).toBe('illegal_move');
  await db.query('update circle_games set board[2] = 1, deadline = now() where id = $1', [game]);
  await wait(db, game, '1 minute');
  await call(ann, 'ml_next', game);
  // Ben keeps his point at seat 2, but with his seat empty the list of winners stays empty.
  expect(await readGame(db, game)).toMatchObject({ status: 'won', winners: [], scores: [0, 1, 0, 0] });
});

it('begins nothing spicy without the yes of everybody in it', async () => {
  const { players, circle } = await circleOf('Ann', 'Ben', 'Cleo');
  const [ann, ben] = players;
  const start = () => call(ann, 'start_most_likely', circle.id, 'spicy');
  expect(await refusalOf(start())).toBe('spicy_needs_everyone');
  await call(ann, 'set_ml_spicy', circle.id, true);
  const game = await start();
  // Being in the room is not enough: each person who joins must have agreed personally.
  expect(await refusalOf(call(ben, 'join_circle_game', game))).toBe('spicy_needs_everyone');
  await call(ben, 'set_ml_spicy', circle.id, true);
  await call(ben, 'join_circle_game', game);
  expect(await call(ben, 'ml_spicy_people', circle.id)).toEqual([ann.id, ben.id]);
  // Taking the yes back during a game also takes Ben out of its seats.
  await call(ben, 'set_ml_spicy', circle.id, false);
  expect((await readGame(db, game)).players).toEqual([ann.id]);
});

it('keeps the lie from everybody until it shows, and the lines of whose turn is still to come', async () => {
  const { players, watcher, circle } = await circleOf('Ann', 'Ben', 'Cleo');
  const [ann, ben, cleo] = players;
  const game = await kinds['two truths'].start(ann, circle.id);
  await gather(game, players);
  for (const by of players) await call(by, 'tl_write', game, `${by.id} a`, `${by.id} b`, `${by.id} c`, 2);
  // Leaves out one's own lines, whose lie the writer may see.
  const seenBy = async (by: Person) =>
    (await lists(by, 'tl_lines', game)).filter(({ user_id }) => user_id !== by.id).map(({ n, lie }) => [n, lie]);
  // All three have written, yet only Ann's lines come, with null for the lie. Cleo's turn is still
  // ahead, so hers are missing altogether.
  expect(await seenBy(ben)).toEqual([
    [1, null],
    [2, null],
    [3, null],
  ]);
  expect(await seenBy(watcher)).toHaveLength(3);
  expect(await refusalOf(call(ann, 'tl_guess', game, 0, 1))).toBe('not_your_turn');
  await call(ben, 'tl_guess', game, 0, 1);
  // Ben has guessed but Cleo has not, so she must not learn his choice first.
  expect(await lists(cleo, 'tl_guesses', game)).toEqual([]);
  await call(cleo, 'tl_guess', game, 0, 2);
  expect(await seenBy(ben)).toEqual([
    [1, false],
    [2, true],
    [3, false],
  ]);
  // Ben fell for a true line and Cleo found the lie, which gives Ann one point. The board now has
  // stage 2 with the writer still in seat 1.
  expect(await readGame(db, game)).toMatchObject({ board: [2, 1], scores: [1, 0, 0] });
});

it('gives the writer of a story the last line alone, and all of it to everybody at the end', async () => {
  const { players, watcher, circle } = await circleOf('Ann', 'Ben', 'Cleo');
  const [ann, ben, cleo] = players;
  // The first line is stored trimmed, with its inner line break turned into a single space.
  const game = await call(ann, 'start_story_chain', circle.id, 2, '  It was\n late. ');
  await gather(game, players);
  const bodies = async (by: Person) => (await lists(by, 'sc_lines', game)).map(({ body }) => body);
  // Ben writes next and reads the line before him. Ann gets null even for the line she wrote
  // herself.
  expect([await bodies(ben), await bodies(ann), await bodies(watcher)]).toEqual([['It was late.'], [null], [null]]);
  await call(ben, 'sc_write', game, 1, 'A door.');
  expect(await bodies(cleo)).toEqual([null, 'A door.']);
  expect(await refusalOf(call(ben, 'sc_write', game, 2, 'Again'))).toBe('not_your_turn');
  await call(ann, 'sc_nudge', game);
  expect(await refusalOf(call(ben, 'sc_nudge', game))).toBe('not_now');
  // Nobody writes any more. Three turns that run out bring the story to its end.
  for (let turn = 0; turn < 3; turn++) {
    await wait(db, game, '4 hours');
    await call(ann, 'sc_next', game);
  }
  expect((await readGame(db, game)).status).toBe('won');
  // The turns that ran out leave no empty lines behind.
  expect(await bodies(watcher)).toEqual(['It was late.', 'A door.']);
});

describe('draw and guess', () => {
  it('tells the word to nobody who has to guess it', async () => {
    const { players, watcher, circle } = await circleOf('Ann', 'Ben', 'Cleo');
    const [ann, ben, cleo] = players;
    const game = await kinds['draw and guess'].start(ann, circle.id);
    await gather(game, players);
    const wordFor = async (by: Person) =>
      (await lists(by, 'dg_word', game))[0] as { words: string[]; word: string; hint: string };
    expect((await wordFor(ben)).words).toBeNull();
    const { words } = await wordFor(ann);
    expect(words).toHaveLength(3);
    await call(ann, 'dg_pick', game, 1, 3);
    // Choices count from 1, so pick 3 is words[2].
    const word = words[2] as string;
    expect(await wordFor(ann)).toMatchObject({ word, hint: null });
    // The hint keeps the length and the gaps: 'ice cream' would show as '___ _____'.
    expect(await wordFor(watcher)).toMatchObject({ word: null, hint: word.replace(/[a-z0-9]/g, '_') });
    // Puts the start of the round 41 seconds back, by which time part of the hint is open: one
    // letter, or two if the word has more than seven letters and digits. 'cat' shows one,
    // 'elephant' two.
    await db.query(`update circle_games set round_at = round_at - interval '41 seconds' where id = $1`, [game]);
    const { hint } = await wordFor(ben);
    expect([...hint].filter((letter) => /[a-z0-9]/.test(letter))).toHaveLength(
      word.replace(/[^a-z0-9]/g, '').length > 7 ? 2 : 1,
    );
    // The same letters must open for each guesser; otherwise two of them could put their hints
    // together.
    expect(await wordFor(cleo)).toMatchObject({ hint });

    await call(ann, 'dg_stroke', game, 1, 2, [0, 0, 1000, 1000]);
    await call(ann, 'dg_stroke', game, 1, 2, [5, 5]);
    await call(ann, 'dg_undo', game, 1);
    await call(ann, 'dg_stroke', game, 1, 1, [7, 7]);
    // Three strokes and an undo leave two rows. The undone stroke is gone, and the next has seq 4,
    // so its old number is not handed out again. Both rows carry change 4.
    expect((await lists(ben, 'dg_strokes', game)).map(({ seq, change }) => [seq, change])).toEqual([
      [1, 4],
      [4, 4],
    ]);
    // Points come in pairs from 0 to 1000, so an odd count, 1001, an empty list, null and a null
    // inside a pair are all refused.
    for (const bad of [[1], [1, 2, 3], [0, 1001], [], null, [null, 1]]) {
      expect(await refusalOf(call(ann, 'dg_stroke', game, 1, 1, bad))).toBe('illegal_move');
    }

    // The word inside a longer phrase is only close. The next guess is right despite its article,
    // capitals and exclamation mark.
    expect(await call(ben, 'dg_guess', game, 1, `the ${word}s`)).toBe('close');
    expect(await call(ben, 'dg_guess', game, 1, `The ${word.toUpperCase()}!`)).toBe('right');
    // Cleo still has to guess, so she learns how the guesses went but not their words, which would
    // give the answer away.
    const feed = (await lists(cleo, 'dg_feed', game)).map(({ verdict, body }) => [verdict, body]);
    expect(feed).toEqual([
      ['close', null],
      ['right', null],
    ]);
    expect((await lists(ann, 'dg_feed', game))[0]).toMatchObject({ body: `the ${word}s` });
    const { scores } = await readGame(db, game);
    expect(scores[1]).toBeGreaterThanOrEqual(80);
    // The one who draws gets a quarter of the guesser's points: 80 would bring 20.
    expect(scores[0]).toBe(Math.round((scores[1] as number) / 4));
  });

  // Slips are weighed against length. 'elefant' is two edits from 'elephant' and still close,
  // while 'bag' is two edits from 'cat' and wrong. Accents, hyphens and a leading article do not
  // matter.
  it.each([
    ['ice cream', 'Ice-Cream', 'right'],
    ['café', 'a cafe', 'right'],
    ['elephant', 'elefant', 'close'],
    ['elephant', 'two elephants', 'close'],
    ['cat', 'bat', 'close'],
    ['cat', 'bag', 'wrong'],
    ['sun', 'moon', 'wrong'],
  ])('for %s takes %s as %s', async (word, guess, verdict) => {
    const { rows } = await db.query('select private.dg_judge($1, $2) as verdict', [word, guess]);
    expect(rows).toEqual([{ verdict }]);
  });
});

describe('hot and cold', () => {
  const NORTH = 1 / 111_195; // a metre
  // Everybody stands on one north-south line, so the distance between two people is the difference
  // of their metres: 0 and 100 are 100 metres apart.
  const at = (by: Person, game: string, metres: number, accuracy = 5) =>
    call(by, 'hc_fix', game, 6.5 + metres * NORTH, 3.4, accuracy);
  /** Lets time pass for the places, too. */
  async function later(game: string, seconds: number) {
    // Stored places and the game's own clock must move back together. If only the game moved, old
    // places would still look new and two places would seem to be sent in the same moment.
    await db.query(
      `update private.hotcold_fixes set at = at - $2 * interval '1 second', counts_from = counts_from - $2 * interval '1 second'
       where game_id = $1`,
      [game, seconds],
    );
    await db.query(`update circle_games set round_at = round_at - $2 * interval '1 second' where id = $1`, [
      game,
      seconds,
    ]);
  }
  const state = (by: Person, game: string) => call<Record<string, unknown>>(by, 'hc_state', game);

  it('leads a seeker to the hider, and forgets where they were', async () => {
    const { players, watcher, circle } = await circleOf('Ann', 'Ben', 'Cleo');
    const [ann, ben, cleo] = players;
    const game = await call(ann, 'start_hotcold', circle.id, true, 500);
    await gather(game, players);
    // In progress, 4 marks the hider, here the host in seat 1.
    expect(await readGame(db, game)).toMatchObject({ board: [500, 1, 3, 3, 3], progress: [4, 0, 0], round: 0 });
    expect(await refusalOf(state(watcher, game))).toBe('not_seated');
    await at(ann, game, 0);
    // Ben has sent no place yet, so he learns that the hider has one but gets no distance.
    expect(await state(ben, game)).toMatchObject({ metres: null, heat: null, hider_fixed: true });
    await at(ben, game, 100);
    // With a radius of 500, the heat at 100 metres is 1 - 100 / 500 = 0.8. There is no earlier
    // distance to compare with, so the signal is null.
    expect(await state(ben, game)).toMatchObject({ metres: 100, signal: null, heat: 0.8 });
    await later(game, 11);
    await at(ann, game, 0);
    await at(ben, game, 60);
    expect(await state(ben, game)).toMatchObject({
      metres: 60,
      signal: 'warmer',
      closest: { user_id: ben.id, metres: 60 },
    });
    await later(game, 11);
    await at(ann, game, 0);
    // Two metres farther than before counts as the same, so small shifts in a measured place do
    // not flip the signal.
    await at(ben, game, 62);
    expect(await state(ben, game)).toMatchObject({ signal: 'same' });
    expect(await refusalOf(call(ben, 'hc_found', game))).toBe('too_far');
    await call(ben, 'hc_ping', game);
    // The hider learns that somebody pinged and who it was, but not how far away they are.
    expect(await state(ann, game)).toMatchObject({ pings: { count: 1, last_from: ben.id }, metres: null });
    await later(game, 11);
    await at(ann, game, 0);
    await at(ben, game, 10);
    // Ten metres is near enough for full heat; the plain formula would give 0.98.
    expect(await state(ben, game)).toMatchObject({ signal: 'burning', heat: 1 });
    await call(ben, 'hc_found', game);
    expect(await refusalOf(call(cleo, 'hc_confirm', game, 2, true))).toBe('not_the_hider');
    // Only the hider can confirm. The 2 is Ben's seat, not a count.
    await call(ann, 'hc_confirm', game, 2, true);
    // With Ben done and Cleo giving up, nobody seeks any more and the game ends. In progress, 2 is
    // for having found the hider and 3 for having given up.
    await call(cleo, 'hc_give_up', game);
    expect(await readGame(db, game)).toMatchObject({ status: 'won', winners: [ben.id], progress: [4, 2, 3] });
    // The stored places must go with the end of the game.
    expect((await db.query('select from private.hotcold_fixes where game_id = $1', [game])).rows).toEqual([]);
    const again = await call(cleo, 'rematch_circle_game', game);
    // Cleo hosts now and the seats change, so Ben's 4 stands in the third place.
    await gather(again, [cleo, ann, ben]);
    expect((await readGame(db, again)).progress).toEqual([0, 0, 4]); // Ben found her, so he hides
  });

  it('gives no distance for places that nobody could have run to, and none after going dark', async () => {
    const { players, circle } = await circleOf('Ann', 'Ben', 'Cleo');
    const [ann, ben] = players;
    const game = await call(ann, 'start_hotcold', circle.id, true, 500);
    await gather(game, players);
    await at(ann, game, 0);
    await at(ben, game, 100);
    await at(ben, game, 900); // sent together with the one before, after a gap in the network
    expect(await state(ben, game)).toMatchObject({ metres: 100 });
    // Each step is 100 metres in 5 seconds, or 20 metres a second, reported with an accuracy of
    // 100. After these no distance is given.
    for (const metres of [200, 300, 400]) {
      await later(game, 5);
      await at(ben, game, metres, 100);
    }
    expect(await state(ben, game)).toMatchObject({ metres: null });
    // Not a number, latitude above 90, longitude above 180, negative accuracy and a missing
    // latitude: each must be refused before it is stored.
    for (const [lat, lng, accuracy] of [
      ['NaN', 3, 5],
      [91, 3, 5],
      [6, 181, 5],
      [6, 3, -1],
      [null, 3, 5],
    ]) {
      expect(await refusalOf(call(ben, 'hc_fix', game, lat, lng, accuracy))).toBe('illegal_move');
    }
    // Ann's place was stored before the pause, yet it stops counting at once, and she cannot send
    // a new one.
    await db.query(`insert into private.pauses (user_id, ends_at) values ($1, now() + interval '1 hour')`, [ann.id]);
    expect(await state(ben, game)).toMatchObject({ hider_fixed: false });
    expect(await refusalOf(at(ann, game, 0))).toBe('dark_writes_nothing');
  });

  it('tells two who are apart nothing of one another, not by a claim either', async () => {
    const { players, circle } = await circleOf('Ann', 'Ben', 'Cleo');
    const [ann, ben] = players;
    const game = await call(ann, 'start_hotcold', circle.id, true, 500);
    await gather(game, players);
    await at(ann, game, 0);
    await at(ben, game, 5);
    await ann.ask('insert into blocks (blocker_id, blocked_id) values ($1, $2)', [ann.id, ben.id]);
    expect(await state(ben, game)).toMatchObject({ metres: null, hider_fixed: false });
    // At five metres the claim would otherwise hold. The refusal is the same as for somebody
    // really far away, so Ben cannot use it to test whether Ann is near.
    expect(await refusalOf(call(ben, 'hc_found', game))).toBe('too_far');
  });

  it('counts neither who left after finding the hider, nor the hider out when nobody seeks any more', async () => {
    const { players, circle } = await circleOf('Ann', 'Ben', 'Cleo');
    const [ann, ben, cleo] = players;
    const game = await call(ann, 'start_hotcold', circle.id, true, 500);
    await gather(game, players);
    await at(ann, game, 0);
    await at(ben, game, 5);
    await call(ben, 'hc_found', game);
    await call(ann, 'hc_confirm', game, 2, true);
    await call(ben, 'leave_circle_game', game);
    // Lets the hider stay hidden for 90 seconds more, which shows in her score. Real time passes
    // as well, so the check below is for at least 90.
    await later(game, 90);
    await call(cleo, 'leave_circle_game', game);
    const { status, winners, scores } = await readGame(db, game);
    // Ben found her but left, and Cleo left without finding her, so Ann is the only winner.
    expect([status, winners]).toEqual(['won', [ann.id]]);
    expect(scores[0]).toBeGreaterThanOrEqual(90);
  });

  it('lets whoever found the hider hide next, also when the hider has stopped', async () => {
    const { players, circle } = await circleOf('Ann', 'Ben', 'Cleo');
    const [ann, ben, cleo] = players;
    const game = await call(ann, 'start_hotcold', circle.id, true, 500);
    await gather(game, players);
    await at(ann, game, 0);
    await at(cleo, game, 5);
    await call(cleo, 'hc_found', game);
    await call(ann, 'hc_confirm', game, 3, true);
    // The hider goes while Ben still seeks. Who found her must outlast this, as the rematch
    // depends on it.
    await call(ann, 'leave_circle_game', game);
    const again = await call(ben, 'rematch_circle_game', game);
    await gather(again, [ben, ann, cleo]);
    // Cleo joins third, so the hider's 4 is expected in the last seat.
    expect((await readGame(db, again)).progress).toEqual([0, 0, 4]);
  });

  it('is over without a winner when no distance was ever known', async () => {
    const { players, circle } = await circleOf('Ann', 'Ben', 'Cleo');
    const game = await call(players[0], 'start_hotcold', circle.id, false, 100);
    await gather(game, players);
    // Nobody has sent a place, so when the time is up there is nothing to show that the hider
    // stayed hidden.
    await wait(db, game, '11 minutes');
    await call(players[1], 'check_circle_clock', game);
    expect((await readGame(db, game)).status).toBe('abandoned');
  });
});

describe('a couple', () => {
  async function couple() {
    const [ann, ben] = await people(db, 'Ann', 'Ben');
    return { ann, ben, us: await room(db, 'couple', [ann, ben]) };
  }

  it('keeps both first lines when the two begin a story in the same moment', async () => {
    const { ann, ben, us } = await couple();
    const story = (by: Person, line: string) => call(by, 'start_story_chain', us.id, 2, line);
    await story(ann, 'It was late.');
    const hers = await story(ann, 'It was very late.'); // her own again, with a better line
    const his = await story(ben, 'Nobody came.');
    // Asks for both ids, so it holds whether or not the two calls gave the same game. Ann's first
    // line must be gone, replaced by her second.
    const { rows } = await db.query(
      'select user_id, body from private.story_lines where game_id = any ($1) order by body',
      [[hers, his]],
    );
    expect(rows).toEqual([
      { user_id: ann.id, body: 'It was very late.' },
      { user_id: ben.id, body: 'Nobody came.' },
    ]);
  });

  it('waits with the first clock until both have come', async () => {
    const { ann, ben, us } = await couple();
    const game = await call(ann, 'start_this_or_that', us.id, 'dates');
    // Seconds until the round starts: above zero means that its start still lies ahead. It reads
    // clock_timestamp() for the time at that very moment.
    const ahead = async () => {
      const { rows } = await db.query<{ s: number }>(
        'select extract(epoch from round_at - clock_timestamp())::float as s from circle_games where id = $1',
        [game],
      );
      return rows[0]?.s as number;
    };
    await lists(ann, 'tt_picks', game);
    // The second look by the same person must not pass for the arrival of the other.
    await lists(ann, 'tt_picks', game);
    expect(await ahead()).toBeGreaterThan(25);
    // Ben's first look brings the start forward to now.
    await lists(ben, 'tt_picks', game);
    expect(await ahead()).toBeLessThan(1);
  });

  it('answers ten questions apart, and each finds what the other has finished', async () => {
    const { ann, ben, us } = await couple();
    const [stranger] = await people(db, 'Cleo');
    const deal = await call(ann, 'couple_trivia_solo', us.id, 'night', 'category.food');
    expect(await refusalOf(call(stranger, 'couple_trivia_solo', us.id, 'night', 'mixed'))).toBe('not_in_this_couple');
    // Reading a deal from outside gives no rows, where starting one is refused with an error.
    expect(await lists(stranger, 'couple_trivia_deal', deal)).toEqual([]);
    const [dealt] = await lists(ben, 'couple_trivia_deal', deal);
    expect(dealt).toMatchObject({ filter: 'category.food' });
    const check = (by: Person, of: string, q: number, pick: number) =>
      by.ask<{ pick: number; answer: number }>('select * from couple_trivia_check($1, $2, $3)', [of, q, pick]);
    await check(ann, deal, 0, 1);
    // The first answer stands: a second try with 2 still reports 1.
    expect(await check(ann, deal, 0, 2)).toMatchObject([{ pick: 1 }]);
    // The key stays null until this person has answered all ten, so nobody can look up what is
    // still to come.
    expect(await call(ann, 'couple_trivia_key', deal)).toBeNull();
    for (let q = 1; q < 10; q++) await check(ann, deal, q, 0);
    expect(await call<number[]>(ann, 'couple_trivia_key', deal)).toHaveLength(10);
    // Ann being done does not open the key for Ben, who has answered nothing yet.
    expect(await call(ben, 'couple_trivia_key', deal)).toBeNull();
    const own = await call(ben, 'couple_trivia_solo', us.id, 'night', 'category.food');
    for (let q = 0; q < 10; q++) await check(ben, own, q, 0);
    // Ben asked for a deal of his own, but his answers lie under the same round as Ann's, so he
    // was given hers to finish.
    const { rows } = await db.query('select distinct round from couple_answers where constellation_id = $1', [us.id]);
    expect(rows).toEqual([{ round: `trivia:${deal}` }]);
  });

  it('closes the trivia that somebody left open before it starts another', async () => {
    const { ann, us } = await couple();
    const first = await call(ann, 'start_couple_trivia', us.id, 'general', null, false);
    const second = await call(ann, 'start_couple_trivia', us.id, 'night', 'mixed', true);
    // The second start succeeds although the first was still open, and it is the older game that
    // gives way.
    expect((await readGame(db, first)).status).toBe('abandoned');
    expect(await readGame(db, second)).toMatchObject({ status: 'active' });
  });
});
