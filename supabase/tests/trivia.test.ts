/*
 * Plays trivia games against the database: who is asked what, who learns the right answer and
 * when, how the clock moves a game on, and how it ends. The tests before the last share one
 * database whose questions on basketball and golf are replaced beforehand, so that their counts
 * are known. A game is started, joined and begun before it has a question, and then goes through
 * ten rounds that close when all players have answered or the time is up. Where a test needs the
 * right answer, it reads it past the API from the private table.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Database } from '../../local/database/database';
import { FILTER_GROUPS } from '@/games/content/triviaFilter';
import { TRIVIA } from '@/games/party/decks/triviaPacks';
import { begun, call, readGame, wait } from './gameKit';
import { freshDatabase, people, type Person, refusalOf, room } from './kit';

let db: Database;
beforeAll(async () => {
  db = await freshDatabase();
  // Fifteen on basketball and nine on golf, which is one too few for a game.
  await db.exec(`insert into private.trivia_questions (id, question, options, answer, category, difficulty, topic, tags)
    select 900000 + n, 'Question ' || n, '{a,b,c,d}', n % 4, 'sport', 1, case when n <= 15 then 'basketball' else 'golf' end,
      case when n <= 15 then '{fiba}'::text[] else '{}' end
    from generate_series(1, 24) n`);
  // The rows just inserted have ids from 900001 on, so this removes the other questions on both
  // topics and leaves exactly 15 and 9.
  await db.exec(`delete from private.trivia_questions where id < 900000 and topic in ('basketball', 'golf')`);
});
afterAll(() => db.close());

type Question = { question: string; options: string[]; round: number };
const asked = async (by: Person, game: string) =>
  (await by.ask<Question>('select * from circle_trivia_question($1)', [game]))[0];
const rightOf = async ({ question }: Question) =>
  (await db.query<{ answer: number }>('select answer from private.trivia_questions where question = $1', [question]))
    .rows[0]?.answer as number;
const answer = (by: Person, game: string, question: number, pick: number | null) =>
  call<boolean>(by, 'answer_circle_question', game, question, pick);
const rightAnswer = (by: Person, game: string, question: number) =>
  call<number | null>(by, 'circle_trivia_answer', game, question);

it('asks everybody the same ten, and tells the answer to nobody who could still use it', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  const game = await call(ann, 'start_circle_trivia', circle.id, 'tag.fiba', false);
  expect(await asked(ann, game)).toBeUndefined();
  // Cleo doesn't join. She is in the room and may look on, which makes her the third case in what
  // is told below.
  await call(ben, 'join_circle_game', game);
  await call(ann, 'begin_circle_game', game);
  const questions = new Set<string>();
  for (let round = 0; round < 10; round++) {
    const question = (await asked(ann, game)) as Question;
    expect(question).toMatchObject({ round, options: ['a', 'b', 'c', 'd'] });
    expect(await asked(cleo, game)).toEqual(question);
    questions.add(question.question);
    const right = await rightOf(question);
    expect(await answer(ann, game, round, right)).toBe(true);
    // Ann has answered and is told. Ben still has to answer, and Cleo, who only looks on, learns
    // nothing until he has.
    const told = await Promise.all([ann, ben, cleo].map((by) => rightAnswer(by, game, round)));
    expect(told).toEqual([right, null, null]);
    // The refusals come before Ben's real answer, because that one closes the round.
    expect(await refusalOf(answer(ann, game, round, right))).toBe('already_answered');
    expect(await refusalOf(answer(ben, game, round + 1, 0))).toBe('not_this_question');
    expect(await refusalOf(answer(ben, game, round, 4))).toBe('illegal_move');
    // Ben is right in the first round only: if the right place is 3, he picks 3 in round 0 but (3
    // + 1) % 4 = 0 in a later one. Hence the scores of 10 and 1 at the end.
    expect(await answer(ben, game, round, (right + (round === 0 ? 0 : 1)) % 4)).toBe(round === 0);
    expect(await rightAnswer(cleo, game, round)).toBe(right);
  }
  expect(questions.size).toBe(10);
  expect(await readGame(db, game)).toMatchObject({ status: 'won', winners: [ann.id], scores: [10, 1] });
});

it('asks two questions on sport among ten mixed ones', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const circle = await room(db, 'friends', [ann, ben]);
  for (let evening = 0; evening < 3; evening++) {
    const game = await begun(db, circle.id, 'trivia', [ann, ben], { pack: 'bank:mixed' });
    // A question drawn twice would match the join only once, so a count of ten also rules out
    // repeats.
    const { rows } = await db.query(
      `select count(distinct q.id)::int as all, count(*) filter (where category = 'sport')::int as sport
        from private.trivia_games g join private.trivia_questions q on q.id = any (g.questions) where game_id = $1`,
      [game],
    );
    expect(rows).toEqual([{ all: 10, sport: 2 }]);
    await call(ann, 'leave_circle_game', game);
  }
});

it('goes on without whoever is late or has left, and calls it a draw when all are level', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  const game = await begun(db, circle.id, 'trivia', [ann, ben, cleo], { timed: true, pack: 'bank:topic.basketball' });
  await answer(ann, game, 0, 0);
  await wait(db, game, '22 seconds');
  await call(ben, 'check_circle_clock', game);
  // All three move on to the next question, while moves counts just the one answer that Ann gave.
  expect(await readGame(db, game)).toMatchObject({ round: 1, progress: [1, 1, 1], moves: 1 });
  await answer(ann, game, 1, 0);
  await answer(ben, game, 1, 0);
  // With Cleo gone, those who remain have both answered, and the round closes without the clock.
  await call(cleo, 'leave_circle_game', game);
  expect(await readGame(db, game)).toMatchObject({ round: 2, status: 'active' });
  // Pick 0 may have been right for either of them, so the scores are levelled by hand. Rounds 2 to
  // 9 then run out without answers and nobody gets ahead.
  await db.query(`update circle_games set scores = '{0,0,0}' where id = $1`, [game]);
  for (let round = 2; round < 10; round++) {
    await wait(db, game, '24 seconds');
    await call(ann, 'check_circle_clock', game);
  }
  expect(await readGame(db, game)).toMatchObject({ status: 'draw', winners: [] });
});

it('has no result when the clock asked and nobody was there', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const circle = await room(db, 'friends', [ann, ben]);
  const game = await begun(db, circle.id, 'trivia', [ann, ben], { timed: true });
  // All ten rounds run out as above, but here not a single answer was given, which leaves the game
  // abandoned rather than drawn.
  for (let question = 0; question < 10; question++) {
    expect((await readGame(db, game)).status).toBe('active');
    await wait(db, game, '30 seconds');
    await call(ann, 'check_circle_clock', game);
  }
  expect((await readGame(db, game)).status).toBe('abandoned');
});

it('starts no game from too few questions', async () => {
  const [ann] = await people(db, 'Ann');
  const circle = await room(db, 'friends', [ann]);
  // Golf has nine questions, one short of a game. A text with a quote in it is refused in the same
  // way as a filter that doesn't exist.
  for (const filter of ['topic.golf', 'topic', 'mixed.x', "category.sport' or true", '']) {
    expect(await refusalOf(call(ann, 'start_circle_trivia', circle.id, filter, false))).toBe('no_such_pack');
  }
  expect(await refusalOf(call(ann, 'start_circle_game', circle.id, 'trivia', 'nothing'))).toBe('no_such_pack');
  expect(await refusalOf(call(ann, 'start_circle_game', circle.id, 'trivia'))).toBeNull();
});

it('has the packs as the phones have them', async () => {
  const { rows } = await db.query(
    'select pack, question as q, options, answer from private.trivia_questions where pack is not null order by id',
  );
  // Compares the order too, so the ids in the table must follow the order of the packs and their
  // questions on the phones. Questions without a pack stay out.
  expect(rows).toEqual(
    TRIVIA.flatMap(({ id, questions }) =>
      questions.map(({ q, options, answer }) => ({ pack: id, q, options, answer })),
    ),
  );
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const game = await begun(db, (await room(db, 'friends', [ann, ben])).id, 'trivia', [ann, ben], { pack: 'food' });
  expect((await asked(ann, game))?.question).toBe(TRIVIA.find(({ id }) => id === 'food')?.questions[0]?.q);
});

it('has two games of new questions for each filter that is offered, with the right answer in every place', async () => {
  // The shared database has lost its own questions on two topics, so the counts need an untouched
  // one.
  const fresh = await freshDatabase();
  const filters = FILTER_GROUPS.flatMap(({ options }) => options.map(({ filter }) => filter));
  const { rows } = await fresh.query<{ filter: string; questions: number }>(
    'select filter, cardinality(private.questions_for(filter)) as questions from unnest($1::text[]) filter',
    [filters],
  );
  expect(rows.filter(({ questions }) => questions < 20)).toEqual([]);
  const places = await fresh.query<{ share: number }>(
    'select count(*)::float / sum(count(*)) over () as share from private.trivia_questions group by answer',
  );
  // A share of 0.23 passes and 0.21 doesn't. Four entries also mean that exactly four places occur
  // as answers.
  expect(places.rows.map(({ share }) => Math.abs(share - 0.25) < 0.03)).toEqual([true, true, true, true]);
  await fresh.close();
});
