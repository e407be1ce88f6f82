/*
 * Checks who may talk to whom in the voice of a game or a room. Joining gives the ids of those who
 * are in it, relaying writes messages to a topic for each listener, and heard() takes them out of
 * the table again. The tests share one database but make their own people and rooms.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Database } from '../../local/database/database';
import { begun, call } from './gameKit';
import { freshDatabase, people, type Person, refusalOf, room } from './kit';

let db: Database;
beforeAll(async () => void (db = await freshDatabase()));
afterAll(() => db.close());

const join = (by: Person, game: string) => call<string[]>(by, 'join_game_voice', 'circle', game);
const relay = (by: Person, game: string, kind: string, to: Person | null = null, more = {}) =>
  call(by, 'relay_game_voice', 'circle', game, to?.id ?? null, JSON.stringify({ kind, ...more }));
/** Takes what each of them has heard by now: the kind and the sender. */
async function heard(game: string, ...who: Person[]) {
  // Reading deletes, in one statement, so each call sees only what came since the last one. It
  // clears the topics of everybody in the game, so messages for a person left out of who are lost
  // too.
  const { rows } = await db.query<{ topic: string; kind: string; sender: string }>(
    `with taken as (delete from realtime.messages where topic like $1 returning topic, payload, inserted_at)
     select topic, payload ->> 'kind' as kind, payload ->> 'sender' as sender from taken order by inserted_at`,
    [`gvoice:${game}@%`],
  );
  return who.map(({ id }) => rows.filter(({ topic }) => topic.endsWith(id)).map(({ kind, sender }) => [kind, sender]));
}

it('passes on what phones need to link, between those who are in a voice', async () => {
  const [ann, ben, cleo, dora, stray] = await people(db, 'Ann', 'Ben', 'Cleo', 'Dora', 'Stray');
  const circle = await room(db, 'friends', [ann, ben, cleo, dora]);
  const game = await begun(db, circle.id, 'dice', [ann, ben]);
  expect(await join(ann, game)).toEqual([ann.id]);
  expect(await join(ben, game)).toEqual([ann.id, ben.id]);
  expect(await join(cleo, game)).toEqual([ann.id, ben.id, cleo.id]); // who only watches may talk too
  expect(await join(ann, game)).toEqual([ann.id, ben.id, cleo.id]);
  // Cleo claims to be Ann, but what arrives below bears Cleo as its sender: the server puts in its
  // own. Without a receiver the message goes to the others in the voice, not back to her.
  await relay(cleo, game, 'hello', null, { sender: ann.id });
  await relay(ann, game, 'hi', cleo);
  expect(await heard(game, ann, ben, cleo, dora)).toEqual([
    [['hello', cleo.id]],
    [['hello', cleo.id]],
    [['hi', ann.id]],
    [],
  ]);
  expect(await refusalOf(relay(dora, game, 'hello'))).toBe('no_such_game');
  expect(await refusalOf(relay(ann, game, 'song'))).toBe('not_allowed');
  expect(await refusalOf(relay(ann, game, 'ice', ben, { candidate: 'x'.repeat(65_536) }))).toBe('not_allowed');
  expect(await refusalOf(join(stray, game))).toBe('no_such_game');
  expect(await refusalOf(join(stray, circle.id))).toBe('no_such_game');
  expect(await join(dora, circle.id)).toEqual([dora.id]); // the room's own

  await call(ann, 'leave_game_voice', 'circle', game);
  await relay(ann, game, 'bye'); // overtaken by the leaving
  expect(await call(dora, 'game_voice_heard', 'couple', game)).toEqual([ben.id, cleo.id]);
  // 31 seconds without a sign take Ben out of the list, and his next message is refused.
  await db.query(`update private.game_voice set heard_at = now() - interval '31 seconds' where user_id = $1`, [ben.id]);
  expect(await call(dora, 'game_voice_heard', 'couple', game)).toEqual([cleo.id]);
  expect(await refusalOf(relay(ben, game, 'talk'))).toBe('no_such_game');
});

it('ends with the game, ten minutes later, and for whoever goes dark', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const game = await begun(db, (await room(db, 'friends', [ann, ben])).id, 'tictactoe', [ann, ben]);
  await call(ann, 'leave_circle_game', game);
  expect(await join(ann, game)).toEqual([ann.id]);
  await db.exec('alter table circle_games disable trigger stamp');
  await db.query(`update circle_games set updated_at = updated_at - interval '11 minutes' where id = $1`, [game]);
  // Whoever joins a room after a game has ended cannot see it, so the joining has to lie before
  // those 11 minutes; otherwise the answer would be no_such_game and not voice_over.
  await db.query(`update memberships set joined_at = joined_at - interval '1 hour'`);
  await db.exec('alter table circle_games enable trigger stamp');
  expect(await refusalOf(join(ann, game))).toBe('voice_over');
  await call(ben, 'go_dark', new Date(Date.now() + 3_600_000), true, []);
  expect(await refusalOf(join(ben, (await room(db, 'friends', [ben])).id))).toBe('dark');
});

it('parts those at once who may not talk with one another any more', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  const game = await begun(db, circle.id, 'dice', [ann, ben, cleo]);
  for (const one of [ann, ben, cleo]) await join(one, game);
  await ann.ask('insert into blocks (blocker_id, blocked_id) values ($1, $2)', [ann.id, ben.id]);
  // The block itself says goodbye for both, to each other alone; Cleo hears nothing and stays in
  // the voice with each of them.
  expect(await heard(game, ann, ben, cleo)).toEqual([[['bye', ben.id]], [['bye', ann.id]], []]);
  expect([await join(ann, game), await join(ben, game)]).toEqual([
    [ann.id, cleo.id],
    [ben.id, cleo.id],
  ]);
  await relay(ann, game, 'talk');
  // The offer to Ben is dropped without a refusal, so Ann gets no sign of it; the talk to
  // everybody reaches Cleo alone.
  await relay(ann, game, 'offer', ben);
  expect(await heard(game, ben, cleo)).toEqual([[], [['talk', ann.id]]]);
  await call(cleo, 'leave_constellation', circle.id);
  expect(await heard(game, ann, ben)).toEqual([[['bye', cleo.id]], [['bye', cleo.id]]]);
  expect(await refusalOf(relay(cleo, game, 'hello'))).toBe('no_such_game');
});
