/*
 * Plays calls between phones against a fresh database, by sending the ring and call signals that
 * phones would send, and checks what the database makes of them. Most checks read the line that a
 * finished call leaves in its room; others look at who was sent a copy of a signal, at refusals,
 * and at planned calls. The tests share one database, so each makes its own people and room, while
 * rate counts and relayed messages stay behind from test to test. Signals are awaited one by one
 * wherever their order is the point of the test, because the same words in another order may mean
 * another outcome.
 */
import { randomUUID } from 'node:crypto';
import { setTimeout as pause } from 'node:timers/promises';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Database } from '../../local/database/database';
import { freshDatabase, people, refusalOf, room, type Person, type TestRoom } from './kit';

let db: Database;
// The `void` makes the hook resolve to nothing, since Vitest takes a function returned from
// `beforeAll` as a cleanup to run later.
beforeAll(async () => void (db = await freshDatabase()));
afterAll(() => db.close());

/**
 * Left loose on purpose of the tests: some payloads lack fields, carry forged ones or are far too
 * long, and have to get as far as the database to be judged there.
 */
type Payload = Record<string, unknown>;
/**
 * Goes through `by.ask`, so the signal counts as that person's. The answer is a list of rows,
 * which is why the tests compare with `[{ reached: 1 }]`. `JSON.stringify` leaves out fields that
 * are undefined.
 */
const relay = (by: Person, topic: string, event: string, payload: Payload) =>
  by.ask<{ reached: number }>('select relay_signal($1, $2, $3) as reached', [topic, event, JSON.stringify(payload)]);
/**
 * Sorting the ids gives both sides the same key, whoever rings: `keyOf(ann, ben)` equals
 * `keyOf(ben, ann)`. The tuple type lets no third person in.
 */
const keyOf = (...[a, b]: [Person, Person]) => `dm:${[a.id, b.id].toSorted().join(':')}`;
/**
 * Reads as `of`, so it gives what this person may see, and two members of one room can get
 * different answers. Rows without a `call_outcome` are ordinary messages and stay out. The order
 * by `created_at` lets callers take the newest lines with `slice(before)`.
 */
const lines = async (of: Person, { id }: TestRoom) =>
  of.ask(
    `select body, call_outcome as outcome, call_cancelled as cancelled, call_busy as busy, call_seconds as seconds from messages
     where constellation_id = $1 and call_outcome is not null order by created_at`,
    [id],
  );
/** For those who may ring no more within the last one. */
const waitAMinute = () => db.query(`update private.rates set since = since - interval '61 seconds'`);

// Runs a table of step sequences through one room, with Ann as the caller and Ben as the one
// called. Since the room and the call key stay the same, each case must leave its call finished,
// or the next one would run into it.
it('writes one line for each call, from what the phones said in either order', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const pair = await room(db, 'direct', [ann, ben]);
  const key = keyOf(ann, ben);
  const ring = (by: Person, to: Person, ringId: string) =>
    relay(by, `ring:${pair.id}`, 'ring', {
      kind: 'ring',
      ringId,
      callKey: key,
      mode: 'direct',
      callKind: 'video',
      to: [to.id],
    });
  const on = {
    ring: (ringId: string) => ring(ann, ben, ringId),
    // The suffix gives Ben's ring an id of its own under the same call key. That is what two
    // people ringing each other looks like, and it counts as an answer as long as the first ring
    // is fresh.
    ringBack: (ringId: string) => ring(ben, ann, `${ringId}-back`),
    helloCaller: (from: string) => relay(ann, `call:${key}`, 'signal', { kind: 'hello', from }),
    accept: (ringId: string) => relay(ben, `ring:${pair.id}`, 'ring', { kind: 'accept', ringId }),
    decline: (ringId: string) => relay(ben, `ring:${pair.id}`, 'ring', { kind: 'decline', ringId }),
    busy: (ringId: string) => relay(ben, `ring:${pair.id}`, 'ring', { kind: 'decline', ringId, busy: true }),
    // Differs from `hungUp` only in `why`, and that word decides the line: `unanswered` leaves
    // `cancelled` false, `hung-up` sets it.
    unanswered: (ringId: string) =>
      relay(ann, `ring:${pair.id}`, 'ring', { kind: 'cancel', ringId, why: 'unanswered', to: [ben.id] }),
    hungUp: (ringId: string) =>
      relay(ann, `ring:${pair.id}`, 'ring', { kind: 'cancel', ringId, why: 'hung-up', to: [ben.id] }),
    hello: (from: string) => relay(ben, `call:${key}`, 'signal', { kind: 'hello', from }),
    byeCaller: (from: string) =>
      relay(ann, `call:${key}`, 'signal', { kind: 'bye', from, reason: 'hung-up', connected: false }),
    byeTalked: (from: string) =>
      relay(ann, `call:${key}`, 'signal', { kind: 'bye', from, reason: 'hung-up', connected: true }),
    byeDeclined: (from: string) =>
      relay(ann, `call:${key}`, 'signal', { kind: 'bye', from, reason: 'declined', connected: false }),
    byeFailed: (from: string) =>
      relay(ben, `call:${key}`, 'signal', { kind: 'bye', from, reason: 'failed', connected: false }),
    // Makes 61 seconds pass without waiting. An open ring becomes too old to be answered, and a
    // call under way becomes 61 seconds long, which is where `seconds: 61` in the cases comes
    // from. For a call nobody answered, `answered_at` is null and stays null through the
    // subtraction.
    minute: () =>
      db.query(
        `update private.calls set last_ring_at = now() - interval '61 seconds', answered_at = answered_at - interval '61 seconds'`,
      ),
    // Puts the answer one second beyond twelve hours. The case that uses it expects a completed
    // call with `seconds` null: the call is closed, but no length is claimed for it.
    halfDay: () => db.query(`update private.calls set answered_at = now() - interval '12 hours 1 second'`),
    // Settles the room without any word from a phone, for calls that nobody ends. It is tried as
    // Ben first, and through the plain connection if that fails, so the settling runs in either
    // case.
    look: () =>
      ben
        .ask('select private.settle_calls(array[$1::uuid])', [pair.id])
        .catch(() => db.query('select private.settle_calls(array[$1::uuid])', [pair.id])),
  };
  type Step = keyof typeof on;
  // The base that the cases spread and then override, so each case shows only what sets it apart
  // from a plain missed call.
  const missed = { outcome: 'missed', cancelled: false, busy: false, seconds: null };
  // The order of the steps is the test data. In `ring, hungUp, ring, minute, look` a ring arrives
  // after its own cancel and must neither open a second call nor undo the cancel. In `ring,
  // accept, unanswered, minute, byeTalked` the caller's `unanswered` comes after the answer and
  // must not turn a talk of 61 seconds into a missed call.
  const cases: [Step[], Payload][] = [
    [['helloCaller', 'ring', 'unanswered', 'byeCaller'], missed],
    [['ring', 'minute', 'look'], missed],
    [['ring', 'hungUp', 'byeCaller'], { ...missed, cancelled: true }],
    [['ring', 'ring', 'byeCaller', 'hungUp'], { ...missed, cancelled: true }],
    [['ring', 'decline', 'byeDeclined'], { ...missed, outcome: 'declined' }],
    [['ring', 'decline', 'ring', 'byeDeclined'], { ...missed, outcome: 'declined' }], // one more ring was on its way
    [['ring', 'hungUp', 'ring', 'minute', 'look'], { ...missed, cancelled: true }],
    [['ring', 'busy', 'hungUp'], { ...missed, busy: true }],
    [['ring', 'accept', 'hello', 'minute', 'byeTalked', 'byeFailed'], { ...missed, outcome: 'completed', seconds: 61 }],
    [['ring', 'hello', 'accept', 'minute', 'byeTalked'], { ...missed, outcome: 'completed', seconds: 61 }],
    [['ring', 'hello', 'minute', 'byeTalked'], { ...missed, outcome: 'completed', seconds: 61 }], // the word of it was lost
    [['ring', 'accept', 'unanswered', 'minute', 'byeTalked'], { ...missed, outcome: 'completed', seconds: 61 }],
    [['ring', 'ringBack', 'minute', 'byeTalked'], { ...missed, outcome: 'completed', seconds: 61 }], // both rang
    [['ring', 'hello', 'ringBack', 'minute', 'byeTalked'], { ...missed, outcome: 'completed', seconds: 61 }],
    [['ring', 'accept', 'helloCaller', 'minute', 'byeTalked'], { ...missed, outcome: 'completed', seconds: 61 }], // back after a cut
    [['ring', 'accept', 'byeFailed', 'byeCaller'], { ...missed, outcome: 'failed' }],
    [['ring', 'accept', 'halfDay', 'look'], { ...missed, outcome: 'completed' }],
  ];
  for (const [steps, line] of cases) {
    const before = (await lines(ben, pair)).length;
    // The cases together send more signals in a moment than people would, so the rate counts are
    // aged before each one. Otherwise a later case could fail on the limit and not on its own
    // steps.
    await waitAMinute();
    const ringId = randomUUID();
    for (const step of steps) await on[step](ringId);
    // The steps stand on both sides so that a failure prints which case it was. Comparing the
    // whole slice also proves that there is exactly one new line, not none and not two.
    expect([steps, (await lines(ben, pair)).slice(before)]).toEqual([steps, [{ body: 'Video call', ...line }]]);
  }
  expect(await ann.ask(`select unread from my_unread_rooms()`)).toEqual([{ unread: 0 }]);
  // Ben's three are the first, second and eighth case: rung out, left without any ending, and
  // busy. The three cancelled calls do not count for him, nor do the declined, completed and
  // failed ones. Ann, who did the calling, has none to catch up on.
  expect(await ben.ask(`select unread from my_unread_rooms()`)).toEqual([{ unread: 3 }]); // missed, and not given up

  // A phone that went out while it rang does not take the next call for its answer.
  const before = (await lines(ben, pair)).length;
  await on.ring('lost');
  await on.minute();
  // Comes 61 seconds after the ring, which is too late to answer it. The older call therefore has
  // to end as missed although nobody settles it by hand here.
  await on.hello('lost');
  await on.ringBack('again');
  // In the case `ring, ringBack` above, the second ring answers the first. Here a minute lies
  // between them, so Ben's ring must start a call of its own that is still unanswered.
  expect(await ben.ask(`select ring_outcome($1, 'again-back') as it`, [pair.id])).toEqual([
    { it: { answered: false, declined: false, ended: false } },
  ]);
  await relay(ben, `call:${key}`, 'signal', { kind: 'bye', from: 'again-back', reason: 'hung-up', connected: false });
  // Two lines: Ann's ring that ran out, then Ben's own, cancelled because he was the one ringing
  // when he said `bye`.
  expect((await lines(ben, pair)).slice(before)).toMatchObject([missed, { ...missed, cancelled: true }]);
});

// Plays three calls in one circle and reads the outcomes as Cleo. They add up from call to call,
// so each expectation also shows that the calls before it were not written twice.
it("ends a circle's call when nobody is left to talk to", async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  const key = `group:${circle.id}`;
  let from = ''; // what the phones of each call begin with
  // Sets `from` as well as returning the id, so every `hello` and `bye` after it speaks for the
  // new call. It has to run before the first `hello` of a call, or that phone would still carry
  // the name from the last one.
  const ringId = () => (from = randomUUID());
  const ring = (id: string) =>
    relay(ann, `ring:${circle.id}`, 'ring', {
      kind: 'ring',
      ringId: id,
      callKey: key,
      mode: 'group',
      callKind: 'audio',
      to: [ben.id, cleo.id],
    });
  const hello = (by: Person) => relay(by, `call:${key}`, 'signal', { kind: 'hello', from });
  // All three people send the same `from`, so who is leaving can only be told from the person who
  // speaks.
  const bye = (by: Person, connected = true) =>
    relay(by, `call:${key}`, 'signal', { kind: 'bye', from, reason: 'hung-up', connected });
  const accept = (by: Person, id: string) => relay(by, `ring:${circle.id}`, 'ring', { kind: 'accept', ringId: id });
  const outcomes = async () => (await lines(cleo, circle)).map(({ outcome }) => outcome);

  // Cleo comes late, and her phone goes out.
  const first = ringId();
  await hello(ann);
  await ring(first);
  await accept(ben, first);
  await hello(ben);
  await hello(cleo);
  await bye(ann);
  expect(await outcomes()).toEqual([]);
  await bye(ben);
  // Ben's `bye` leaves Cleo alone, and she never sends one. This ring repeats the id of the call
  // that is over and must not open another: the list stays at one `completed`.
  await ring(first);
  expect(await outcomes()).toEqual(['completed']);

  // Ben comes and gives up before he hears anything; Ann goes on ringing and reaches Cleo.
  const second = ringId();
  await hello(ann);
  await ring(second);
  await hello(ben);
  // `connected: false` says that Ben heard nobody. His coming and going must not close the call,
  // so the count stays at the one line from before while Ann rings on under the same id.
  await bye(ben, false);
  expect(await outcomes()).toHaveLength(1);
  await ring(second);
  await hello(cleo);
  await bye(cleo);
  await bye(ann);
  expect(await outcomes()).toEqual(['completed', 'completed']);

  // Ben answers, but his phone never gets in.
  const third = ringId();
  await hello(ann);
  await ring(third);
  await accept(ben, third);
  // Ben's `accept` is not followed by a `hello`. In a circle that is not enough for a talk, so
  // Ann's leaving makes the call `missed`.
  await bye(ann, false);
  expect(await outcomes()).toEqual(['completed', 'completed', 'missed']);
});

// Ann, Ben and Cleo say `hello` while Stray is merely rung, so removing Stray must send no
// goodbye, and removing Ben must send one to each of the two who stay.
it('says goodbye for whoever is put out of a circle in the middle of its call', async () => {
  const [ann, ben, cleo, stray] = await people(db, 'Ann', 'Ben', 'Cleo', 'Stray');
  const circle = await room(db, 'friends', [ann, ben, cleo, stray]);
  const key = `group:${circle.id}`;
  const others = [ben, cleo, stray];
  const ring = { kind: 'ring', ringId: randomUUID(), callKey: key, mode: 'group', callKind: 'audio' };
  await relay(ann, `ring:${circle.id}`, 'ring', { ...ring, to: others.map(({ id }) => id) });
  for (const by of [ann, ben, cleo]) await relay(by, `call:${key}`, 'signal', { kind: 'hello', userId: by.id });

  // Searches the whole table and nothing here empties it. The rows therefore add up, none after
  // Stray, two after Ben and three at the end, and the first count relies on the tests before
  // having left no such rows.
  const byes = async () =>
    (
      await db.query(
        `select topic, payload ->> 'sender' as who from realtime.messages where payload ->> 'from' = '' order by topic`,
      )
    ).rows;
  const remove = (who: Person) => ann.ask('select remove_member($1)', [circle.member[who.id]]);
  await remove(stray);
  expect(await byes()).toEqual([]);
  await remove(ben);
  // Each recipient gets a copy under a topic of their own, `<topic>@<id>`. The ids are random, so
  // the expected rows are sorted by topic just as the query does.
  expect(await byes()).toEqual(
    [ann, cleo]
      .map(({ id }) => ({ topic: `call:${key}@${id}`, who: ben.id }))
      .toSorted((a, b) => (a.topic < b.topic ? -1 : 1)),
  );
  // Ann and Cleo are still talking, so there is no line yet. It comes when Cleo is removed and Ann
  // is left alone.
  expect(await lines(ann, circle)).toEqual([]);
  await remove(cleo);
  expect(await lines(ann, circle)).toMatchObject([{ outcome: 'completed' }]);

  await relay(ann, `ring:${circle.id}`, 'ring', { ...ring, ringId: randomUUID(), to: [] });
  await relay(ann, `call:${key}`, 'signal', { kind: 'hello' });
  // Ann is alone in this new call, so deleting her account has nobody to say goodbye to and the
  // count stays at three.
  await db.query('delete from auth.users where id = $1', [ann.id]);
  expect(await byes()).toHaveLength(3);
});

// The payload claims to come from `x`, and the stored copy must name Ann all the same.
it('sends a check of calls back to its sender alone', async () => {
  const [ann] = await people(db, 'Ann');
  const check = (key: string | null, payload: unknown) =>
    ann.ask('select relay_to_me($1, $2) as reached', [key, JSON.stringify(payload)]);
  expect(await check('selftest-a1b2c3', { kind: 'hello', sender: 'x' })).toEqual([{ reached: 1 }]);
  const { rows } = await db.query(`select payload ->> 'sender' as who from realtime.messages where topic = $1`, [
    `call:selftest-a1b2c3@${ann.id}`,
  ]);
  expect(rows).toEqual([{ who: ann.id }]);
  // Apart from null and the key of a real call, these differ from the accepted key in one thing
  // each: capital letters, or seven characters after the dash where six are accepted.
  for (const key of [null, 'dm:a:b', 'selftest-A1B2C3', 'selftest-a1b2c34']) {
    expect(await refusalOf(check(key, {}))).toBe('not_allowed');
  }
  // The key is the accepted one, so it is the payload that is refused: an array is not taken for
  // an object.
  expect(await refusalOf(check('selftest-a1b2c3', []))).toBe('not_allowed');
});

// Ann rings Ben inside a circle with a ring that lies about its name and sender. One copy must
// arrive, for Ben, with Ann's own id and name put over the false ones.
it('keeps a call between two in a circle theirs, and stamps who speaks', async () => {
  const [ann, ben, cleo, stranger] = await people(db, 'Ann', 'Ben', 'Cleo', 'Stray');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  const key = keyOf(ann, ben);
  const ringId = randomUUID();
  const ring = {
    kind: 'ring',
    ringId,
    callKey: key,
    mode: 'direct',
    callKind: 'audio',
    to: [ben.id],
    name: 'Mum',
    userId: cleo.id,
    sender: cleo.id,
  };
  const topic = `ring:${circle.id}`;
  expect(await relay(ann, topic, 'ring', ring)).toEqual([{ reached: 1 }]);
  const heard = `select topic, payload ->> 'userId' as user, payload ->> 'sender' as sender, payload ->> 'name' as name from realtime.messages where event = 'ring' and payload ->> 'ringId' = $1`;
  expect((await db.query(heard, [ringId])).rows).toEqual([
    { topic: `${topic}@${ben.id}`, user: ann.id, sender: ann.id, name: 'Ann' },
  ]);
  // Neither signal of Cleo's is refused, but neither may touch a ring that is not hers. Ann still
  // sees it as open, and Cleo gets null when she asks for its outcome.
  await relay(cleo, topic, 'ring', { kind: 'accept', ringId });
  await relay(cleo, topic, 'ring', { kind: 'cancel', ringId, why: 'hung-up', to: [ben.id] });
  const outcome = `select ring_outcome($1, $2) as it`;
  expect(await ann.ask(outcome, [circle.id, ringId])).toEqual([
    { it: { answered: false, declined: false, ended: false } },
  ]);
  expect(await cleo.ask(outcome, [circle.id, ringId])).toEqual([{ it: null }]);

  // Each row fails for its own reason: a call of two others, a room without membership, a ring
  // with a key of others, an event that does not belong to the topic, an event that phones may not
  // send, and a payload of 65,547 characters as JSON. The rings get new ids so that they are not
  // taken for repeats of the first.
  const refused: [Person, string, string, Payload][] = [
    [cleo, `call:${key}`, 'signal', { kind: 'hello' }],
    [stranger, topic, 'ring', { ...ring, ringId: randomUUID() }],
    [cleo, topic, 'ring', { ...ring, ringId: randomUUID() }],
    [ann, topic, 'typing', { kind: 'text' }],
    [ann, `beacon:${circle.id}`, 'beacon_changed', {}],
    [ann, `typing:${circle.id}`, 'typing', { long: 'x'.repeat(65_536) }],
  ];
  for (const [by, to, event, payload] of refused)
    expect(await refusalOf(relay(by, to, event, payload))).toBe('not_allowed');
  // Ben is the one who was rung, so his decline ends the call. The line is there for him and not
  // for Cleo, though they share the room.
  await relay(ben, topic, 'ring', { kind: 'decline', ringId });
  expect([(await lines(ben, circle)).length, (await lines(cleo, circle)).length]).toEqual([1, 0]);
});

it('tells a circle neither who answers whose call nor that a ring is over, unless its maker says so', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  const topic = `ring:${circle.id}`;
  // Empties the table first, so what it finds comes from this one signal. The part of the topic
  // after `@` is the recipient's id, which is turned into a name; the names are sorted again
  // because the ids are random.
  const hears = async (by: Person, message: Payload) => {
    await db.query('delete from realtime.messages');
    await relay(by, topic, 'ring', message);
    const { rows } = await db.query<{ to: string }>(
      `select split_part(topic, '@', 2) as to from realtime.messages where event = 'ring' order by 1`,
    );
    return rows.map(({ to }) => [ann, ben, cleo].find(({ id }) => id === to)?.name).toSorted();
  };
  const ring = { kind: 'ring', callKind: 'audio' };
  const pair = { ...ring, ringId: 'pair', mode: 'direct', callKey: keyOf(ann, ben), to: [ben.id] };
  expect(await hears(ann, pair)).toEqual(['Ben']);
  expect(await hears(ben, { kind: 'accept', ringId: 'pair' })).toEqual(['Ann']);
  expect(await hears(ann, { kind: 'answered', ringId: 'pair', by: ben.id })).toEqual(['Ben']);
  expect(await hears(ben, { kind: 'decline', ringId: 'pair' })).toEqual(['Ann']);

  const all = { ...ring, ringId: 'all', mode: 'group', callKey: `group:${circle.id}`, to: [ben.id, cleo.id] };
  const over = { kind: 'cancel', ringId: 'all', why: 'hung-up', to: [ann.id, ben.id, cleo.id] };
  expect(await hears(ann, all)).toEqual(['Ben', 'Cleo']);
  // Ann made the ring `all`, so Cleo may not send a ring under the same id.
  expect(await refusalOf(relay(cleo, topic, 'ring', { ...all, to: [ben.id] }))).toBe('not_allowed');
  // The cancel is not refused, but it reaches nobody, because Cleo did not make this ring. The
  // same payload from Ann reaches Ben and Cleo, and leaves out Ann although `to` names her.
  expect(await hears(cleo, over)).toEqual([]);
  // A cancel may overtake its ring. As nobody else has claimed this id, Ann's word is passed on to
  // those she names.
  expect(await hears(ann, { ...over, ringId: 'not heard of yet' })).toEqual(['Ben', 'Cleo']);
  expect(await hears(cleo, { kind: 'accept', ringId: 'all' })).toEqual(['Ann', 'Ben']);
  expect(await hears(ann, over)).toEqual(['Ben', 'Cleo']);

  await relay(ann, topic, 'ring', { ...all, ringId: 'next' });
  // Now Ben is in the call himself, so he hears of a ring meant for Cleo alone, and of its end as
  // well.
  for (const by of [ann, ben]) await relay(by, `call:group:${circle.id}`, 'signal', { kind: 'hello' });
  expect(await hears(ann, { ...all, ringId: 'more', to: [cleo.id] })).toEqual(['Ben', 'Cleo']); // he sees her ringing
  expect(await hears(ann, { kind: 'cancel', ringId: 'more', why: 'hung-up', to: [cleo.id] })).toEqual(['Ben', 'Cleo']);
});

it("sends a phone out of a circle's call only for another one of the same person", async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  const callKey = `group:${circle.id}`;
  const ring = { kind: 'ring', callKind: 'audio', mode: 'group', ringId: 'one', callKey, to: [ben.id, cleo.id] };
  await relay(ann, `ring:${circle.id}`, 'ring', ring);
  const say = (by: Person, message: Payload) => relay(by, `call:${callKey}`, 'signal', message);
  for (const [by, from] of [
    [ann, 'a'],
    [ben, 'b-1'],
    [ben, 'b-2'],
    [cleo, 'c'],
  ] as const)
    await say(by, { kind: 'hello', from });
  // Cleo tells the phone `b-2` that `by` has taken its place. The name survives for `b-1`, which
  // is Ben's too; `a` is Ann's phone and `0` is nobody's, so both become null. `distinct` folds
  // the copies for the recipients into one row. The calls must run one after another, since each
  // empties the table.
  const heard = async (by: string) => {
    await db.query('delete from realtime.messages');
    await say(cleo, { kind: 'hi', from: 'c', to: 'b-2', taken: true, by });
    const { rows } = await db.query<{ by: string }>(`select distinct payload ->> 'by' as by from realtime.messages`);
    return rows;
  };
  expect([await heard('b-1'), await heard('a'), await heard('0')]).toEqual([
    [{ by: 'b-1' }],
    [{ by: null }],
    [{ by: null }],
  ]);
});

// Sends 400 signals in a single statement, which must pass, and then 400 more within the same
// minute, which must fail with `PT429`. The rate counts are left alone in between, because the
// limit lies between the two sums.
it('passes on what a call of eight says at once, and no flood', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const circle = await room(db, 'friends', [ann, ben]);
  const say = (times: number) =>
    ann.ask(`select relay_signal($1, 'signal', '{"kind": "ice"}') from generate_series(1, $2::int)`, [
      `call:group:${circle.id}`,
      times,
    ]);
  await say(400);
  await expect(say(400)).rejects.toMatchObject({ code: 'PT429' });
});

it('lets nobody fill a chat with calls, nor a call with phones', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const pair = await room(db, 'direct', [ann, ben]);
  const callKey = keyOf(ann, ben);
  const ring = (n: number) =>
    relay(ann, `ring:${pair.id}`, 'ring', {
      kind: 'ring',
      ringId: `annphone-${n}`,
      callKey,
      mode: 'direct',
      callKind: 'audio',
      to: [ben.id],
    });
  // Fifty rings go through, as they are ten calls with five rings each. The eleventh id is
  // refused, so it is new calls that are counted and not repeats, and a further ring of the tenth
  // still passes.
  for (let n = 1; n <= 10; n++) for (let times = 0; times < 5; times++) await ring(n);
  await expect(ring(11)).rejects.toMatchObject({ code: 'PT429' });
  await ring(10);
  // Each new ring id finishes the call before it, so ten calls leave nine lines and the tenth is
  // still open.
  expect(await lines(ben, pair)).toHaveLength(9);

  const phones = async () => {
    const { rows } = await db.query<{ phones: string[]; gone: string[] }>(
      'select phones, gone from private.calls where call_key = $1 and ended_at is null',
      [callKey],
    );
    return rows[0];
  };
  await relay(ann, `call:${callKey}`, 'signal', { kind: 'hello', from: 'annphone1' });
  // Ben reports thirty phones that left and thirty that came, to find out how many the open call
  // remembers.
  for (let n = 1; n <= 30; n++) {
    await ben.ask('select left_call($1, $2)', [callKey, `gone ${n}`]);
    await relay(ben, `call:${callKey}`, 'signal', { kind: 'hello', from: `here ${n}` });
  }
  // Counts from 11 to 30: `n` runs from 0 to 19 and 11 is added. Ben's oldest ten are dropped from
  // either list, while Ann's single phone stays although it came before all of his, so one
  // person's phones cannot push out another's.
  const newest = (what: string) => Array.from({ length: 20 }, (_, n) => `${ben.id} ${what} ${n + 11}`);
  expect(await phones()).toEqual({ phones: [`${ann.id} annphone1`, ...newest('here')], gone: newest('gone') });
});

// Ann has blocked Ben and has a ring of her own open to him. Each of his sixteen rings must still
// report one person reached, as it would without the block, or he could read the block from the
// number.
it('lets somebody who is blocked ring as long as anybody, also while the other one calls them', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const pair = await room(db, 'direct', [ann, ben]);
  await db.query('insert into blocks (blocker_id, blocked_id) values ($1, $2)', [ann.id, ben.id]);
  const call = { kind: 'ring', callKey: keyOf(ann, ben), mode: 'direct', callKind: 'audio' };
  await relay(ann, `ring:${pair.id}`, 'ring', { ...call, ringId: 'hers', to: [ben.id] });
  const ring = () => relay(ben, `ring:${pair.id}`, 'ring', { ...call, ringId: 'his', to: [ann.id] });
  for (let times = 0; times < 16; times++) expect(await ring()).toEqual([{ reached: 1 }]);
});

// Starts both rings before either has finished. Whether they truly collide depends on timing, so
// it is tried fifteen times with new people, and a null for each says that neither was refused.
it('puts two who ring each other at once into one call', async () => {
  for (let round = 0; round < 15; round++) {
    const [ann, ben] = await people(db, 'Ann', 'Ben');
    const pair = await room(db, 'direct', [ann, ben]);
    const ring = (by: Person, to: Person) =>
      relay(by, `ring:${pair.id}`, 'ring', {
        kind: 'ring',
        ringId: randomUUID(),
        callKey: keyOf(ann, ben),
        mode: 'direct',
        callKind: 'video',
        to: [to.id],
      });
    expect(await Promise.all([ring(ann, ben), ring(ben, ann)].map(refusalOf))).toEqual([null, null]);
  }
});

// Phones that were cut off report later through `left_call`, with the length they had counted. Ann
// sends no `hello` in this call; the device she reports is her ring id without its dash.
it('ends a call whose phones could not say goodbye, with the length that it had', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  const key = `group:${circle.id}`;
  const hello = (by: Person, from: string) => relay(by, `call:${key}`, 'signal', { kind: 'hello', from });
  const left = (by: Person, device: string, seconds: number | null) =>
    by.ask('select left_call($1, $2, $3)', [key, device, seconds]);
  const ring = { kind: 'ring', ringId: 'annphone-1', callKey: key, mode: 'group', callKind: 'audio' };
  await relay(ann, `ring:${circle.id}`, 'ring', { ...ring, to: [ben.id, cleo.id] });
  for (const [by, device] of [
    [ben, 'ben1'],
    [ben, 'ben2'],
    [cleo, 'cleo'],
  ] as const)
    await hello(by, device);
  // Three hours by the clock against 90 seconds by the phone: the line must carry the 90, so the
  // reported length wins over `answered_at`.
  await db.query(`update private.calls set answered_at = now() - interval '3 hours' where call_key = $1`, [key]);
  await relay(ben, `call:${key}`, 'signal', { kind: 'bye', from: 'ben1', reason: 'hung-up', connected: true });
  await left(cleo, 'ben2', 60); // which is not hers
  await left(cleo, 'cleo', 60);
  // Cleo is gone, but her word about `ben2` did not count, so Ben's second phone still holds the
  // call open with Ann.
  expect(await lines(ann, circle)).toEqual([]);
  await left(ann, 'annphone1', 90);
  expect(await lines(ann, circle)).toMatchObject([{ outcome: 'completed', seconds: 90 }]);

  await relay(ann, `ring:${circle.id}`, 'ring', { ...ring, ringId: 'annphone-2', to: [ben.id] });
  await hello(ben, 'ben3');
  // Belongs to the call before. If it were taken for this one, a second line would appear at once.
  await left(ben, 'ben2', 90); // word of the last call
  expect(await lines(ann, circle)).toHaveLength(1);
});

// Ben picks up on two phones, and the call must last until the one he talks on leaves. The phone
// names differ from call to call, so late words can be told from current ones.
it('goes on with a call of two when another phone of one of them leaves, or says late that it has left', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const pair = await room(db, 'direct', [ann, ben]);
  const key = keyOf(ann, ben);
  const say = (by: Person, kind: string, from: string, connected = false) =>
    relay(by, `call:${key}`, 'signal', { kind, from, reason: 'hung-up', connected });
  const call = { kind: 'ring', callKey: key, mode: 'direct', callKind: 'audio', to: [ben.id] };
  const outcomes = async () => (await lines(ann, pair)).map(({ outcome }) => outcome);

  await say(ann, 'hello', 'annfirst1');
  await relay(ann, `ring:${pair.id}`, 'ring', { ...call, ringId: 'annfirst-1' });
  for (const phone of ['bensold1', 'bensnew1']) await say(ben, 'hello', phone); // he picks up on both
  await say(ben, 'bye', 'bensold1');
  // This `hello` arrives after the `bye` of the same phone and must not bring it back. If it did,
  // Ben would still seem present when `bensnew1` leaves, and the line expected next would be
  // missing.
  await say(ben, 'hello', 'bensold1'); // overtaken
  expect(await outcomes()).toEqual([]);
  await say(ben, 'bye', 'bensnew1', true);
  expect(await outcomes()).toEqual(['completed']);

  await relay(ann, `ring:${pair.id}`, 'ring', { ...call, ringId: 'annagain-1' });
  await say(ben, 'hello', 'benagain1');
  await say(ann, 'bye', 'annfirst1', true); // which ended the last call
  await ben.ask(`select left_call($1, 'bentried1')`, [key]); // a third phone, on which the app was killed
  // The report that this phone left came before its `hello`, so it must not count as present
  // either. That is why the `bye` of `benagain1` is enough to complete the call.
  await say(ben, 'hello', 'bentried1');
  expect(await outcomes()).toHaveLength(1);
  await say(ben, 'bye', 'benagain1', true);
  expect(await outcomes()).toEqual(['completed', 'completed']);
});

// Ben's first answer is taken back by `left_call` without a length. The call must go on ringing
// under the same id, so that his second phone can still complete it.
it('takes the second answer for a call whose first one came from an app that was killed', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const pair = await room(db, 'direct', [ann, ben]);
  const key = keyOf(ann, ben);
  const say = (kind: string, from: string) => relay(ben, `call:${key}`, 'signal', { kind, from, connected: true });
  const call = { kind: 'ring', callKey: key, mode: 'direct', callKind: 'audio', to: [ben.id], ringId: 'annphone-1' };
  const ring = () => relay(ann, `ring:${pair.id}`, 'ring', call);
  const left = (device: string) => ben.ask('select left_call($1, $2)', [key, device]);
  await ring();
  await say('hello', 'benkilled1');
  await left('benkilled1');
  await ring();
  expect(await lines(ann, pair)).toEqual([]);
  await say('hello', 'benagain1');
  await say('bye', 'benagain1');
  expect(await lines(ann, pair)).toMatchObject([{ outcome: 'completed' }]);

  await relay(ann, `ring:${pair.id}`, 'ring', { ...call, ringId: 'annnext0-1' });
  await say('hello', 'benagain2');
  await left('benagain2');
  // This time nobody answers again after the first phone is gone. Only the ring is made old, and
  // settling then gives `missed`: an answer that was withdrawn does not make a talk.
  await db.query(`update private.calls set last_ring_at = now() - interval '61 seconds' where call_key = $1`, [key]);
  await db.query('select private.settle_calls(array[$1::uuid])', [pair.id]);
  expect(await lines(ann, pair)).toMatchObject([{ outcome: 'completed' }, { outcome: 'missed' }]);
});

// Ann and Ben both greet before either rings, and each rings under an id cut from their own user
// id. The two rings must share one call, so when Ann leaves, Ben and Cleo keep it open.
it('goes on with a call of a circle that two began at once, when the first of them leaves', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  const key = `group:${circle.id}`;
  const say = (by: Person, kind: string) =>
    relay(by, `call:${key}`, 'signal', { kind, from: `${by.id}-phone`, connected: true });
  const ring = (by: Person) =>
    relay(by, `ring:${circle.id}`, 'ring', {
      kind: 'ring',
      ringId: `${by.id.slice(0, 8)}-1`,
      callKey: key,
      mode: 'group',
      callKind: 'audio',
      to: [ann, ben, cleo].filter(({ id }) => id !== by.id).map(({ id }) => id),
    });
  for (const one of [ann, ben]) await say(one, 'hello');
  for (const one of [ann, ben]) await ring(one);
  await say(cleo, 'hello');
  await say(ann, 'bye');
  expect(await lines(ann, circle)).toEqual([]);
  await ben.ask('select left_call($1, $2, 5)', [key, `${ben.id}-phone`]);
  expect(await lines(ann, circle)).toMatchObject([{ outcome: 'completed' }]);
});

it('remembers a talk in a circle also when whoever called has given up, or all others left as somebody came', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  const key = `group:${circle.id}`;
  let call = 0;
  // Reads `call` at the moment of speaking, so raising it gives everybody a new phone name.
  // Without that, a `hello` could be taken for a late one from a phone that has already left.
  const say = (by: Person, kind: string) =>
    relay(by, `call:${key}`, 'signal', { kind, from: `${by.id} ${call}`, connected: true });
  const ring = { kind: 'ring', ringId: 'annphone-1', callKey: key, mode: 'group', callKind: 'audio' };
  const calls = async () => (await lines(ann, circle)).map(({ outcome }) => outcome);

  await say(ann, 'hello');
  await relay(ann, `ring:${circle.id}`, 'ring', { ...ring, to: [ben.id, cleo.id] });
  await ann.ask(`select left_call($1, 'annphone1')`, [key]); // and her phone could not stop the ringing
  expect(await calls()).toEqual(['missed']);
  // Ann has given up and her call is already written as missed. Ben and Cleo meet without a new
  // ring, and their talk still gets a line of its own.
  call++;
  for (const one of [ben, cleo]) await say(one, 'hello');
  await say(cleo, 'bye');
  expect(await calls()).toEqual(['missed', 'completed']);

  await say(ben, 'hello'); // alone, which his phone has not noticed
  await say(ann, 'hello');
  await say(ann, 'bye');
  expect(await calls()).toEqual(['missed', 'completed', 'completed']);

  // Who only was about to call is in none.
  call++;
  await say(ann, 'hello');
  await say(ann, 'bye');
  call++;
  await say(ann, 'hello');
  await ann.ask('select left_call($1, $2)', [key, `${ann.id} ${call}`]); // the app was killed
  await say(cleo, 'hello');
  // Cleo's greeting becomes 66 seconds old before Ben comes. If it still counted, the two would
  // make a talk; as it does not, Ben's ring is cancelled unanswered and the last outcome is
  // `missed`.
  await db.query(`update private.greetings set heard_at = heard_at - interval '66 seconds'`);
  await say(ben, 'hello');
  await relay(ben, `ring:${circle.id}`, 'ring', { ...ring, ringId: 'benphone-1', to: [ann.id] });
  await relay(ben, `ring:${circle.id}`, 'ring', { kind: 'cancel', ringId: 'benphone-1', why: 'hung-up', to: [ann.id] });
  expect(await calls()).toEqual(['missed', 'completed', 'completed', 'missed']);
});

// In a circle a plan is `accepted` as soon as it is made. Removing Ben must cancel his and leave
// Cleo's as it was. `plan` is defined further down, which works because test bodies run after the
// whole module has been evaluated.
it('calls nobody in the name of somebody who is gone', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  await plan(ben, circle);
  await plan(cleo, circle);
  await ann.ask('select remove_member($1)', [circle.member[ben.id]]);
  const plans = await ann.ask('select created_by, status from room_plans($1)', [circle.id]);
  expect(plans).toHaveLength(2);
  expect(plans).toContainEqual({ created_by: ben.id, status: 'cancelled' });
  expect(plans).toContainEqual({ created_by: cleo.id, status: 'accepted' });
});

it('does not let a block show in the counts of the relay', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  await ann.ask('insert into blocks (blocker_id, blocked_id) values ($1, $2)', [ann.id, ben.id]);
  const topic = `typing:${circle.id}`;
  // Two are counted although one copy is stored, for Cleo. The count includes Ann, so Ben cannot
  // tell from it that she has blocked him.
  expect(await relay(ben, topic, 'typing', { kind: 'text' })).toEqual([{ reached: 2 }]);
  const heard = async (name: string) =>
    (await db.query('select topic from realtime.messages where topic like $1', [`${name}@%`])).rows;
  expect(await heard(topic)).toEqual([{ topic: `${topic}@${cleo.id}` }]);

  // Each rings the other: nobody hears it, and it is no answer.
  const lane = `ring:${circle.id}`;
  const ring = { kind: 'ring', callKey: keyOf(ann, ben), mode: 'direct', callKind: 'audio' };
  expect(await relay(ann, lane, 'ring', { ...ring, ringId: 'ann', to: [ben.id] })).toEqual([{ reached: 1 }]);
  await relay(ben, `call:${ring.callKey}`, 'signal', { kind: 'hello' });
  expect(await relay(ben, lane, 'ring', { ...ring, ringId: 'ben', to: [ann.id] })).toEqual([{ reached: 1 }]);
  expect(await heard(lane)).toEqual([]);
  // Ben's `hello` and his ring back would answer an ordinary call. Across a block they must not,
  // so Ann's ring stays open until she cancels it, and then the line is hers alone.
  expect(await ann.ask(`select ring_outcome($1, 'ann') as it`, [circle.id])).toEqual([
    { it: { answered: false, declined: false, ended: false } },
  ]);
  await relay(ann, lane, 'ring', { kind: 'cancel', ringId: 'ann', why: 'unanswered', to: [ben.id] });
  expect([(await lines(ann, circle)).length, await lines(ben, circle), await lines(cleo, circle)]).toEqual([1, [], []]);
});

// The first `miss` comes before Ben has gone dark and writes nothing. Of the two after it, one
// writes a line, which makes one line for three calls.
it('writes a missed call for somebody who has gone dark, once a minute', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const pair = await room(db, 'direct', [ann, ben]);
  const miss = () => ann.ask(`select missed_while_dark($1, $2, 'video')`, [pair.id, ben.id]);
  await miss();
  await ben.ask(`select go_dark(now() + interval '1 hour', true, '{}')`);
  await miss();
  await miss();
  expect(await lines(ben, pair)).toMatchObject([{ body: 'Video call', outcome: 'missed' }]);
});

/**
 * Sets neither `status`, `turn_of` nor `card_message_id`; they come back as the database filled
 * them. The start is given as an interval from now, so a negative one lies in the past.
 */
const PLAN = `insert into scheduled_calls (constellation_id, created_by, starts_at, kind, ring_everyone, weekly, invitees) values ($1, $2, now() + $3::interval, $4, true, $5, $6)
  returning id, status, turn_of, card_message_id`;
type Plan = { id: string; status: string; turn_of: string | null; card_message_id: string };
/**
 * Inserts as `by`, so a plan that is refused rejects here and can be handed to `refusalOf`.
 */
const plan = async (
  by: Person,
  { id }: TestRoom,
  { at = '1 hour', kind = 'video', weekly = false, invitees = [] as string[] } = {},
) => (await by.ask<Plan>(PLAN, [id, by.id, at, kind, weekly, invitees]))[0] as Plan;
/**
 * Resolves to the state the plan is in afterwards, which need not be the word that was given. With
 * `at` left null the sum with `now()` is null too, so no new time is sent.
 */
const answer = async (by: Person, { id }: Plan, word: string, at: string | null = null) =>
  (await by.ask<{ it: string }>('select answer_call_plan($1, $2, now() + $3::interval) as it', [id, word, at]))[0]?.it;
/**
 * `rung` says only that `last_rung_at` is set, not how often the plan has rung.
 */
const rings = async (wanted: Plan) => {
  const { rows } = await db.query<{ rung: boolean; ahead: boolean }>(
    'select last_rung_at is not null as rung, starts_at > now() as ahead from scheduled_calls where id = $1',
    [wanted.id],
  );
  return rows[0];
};

// The turn passes back and forth: Ann proposes, so Ben must answer; his counter keeps the plan
// `proposed` and makes it Ann's turn. Answering out of turn is refused, just as it is for a
// stranger.
it('lets two people settle on a time', async () => {
  const [ann, ben, stranger] = await people(db, 'Ann', 'Ben', 'Stray');
  const pair = await room(db, 'direct', [ann, ben]);
  const made = await plan(ann, pair);
  expect(made).toMatchObject({ status: 'proposed', turn_of: ben.id });
  expect(await ben.ask('select kind, body from messages where id = $1', [made.card_message_id])).toEqual([
    { kind: 'card', body: 'Video call' },
  ]);
  expect(await refusalOf(answer(ann, made, 'accept'))).toBe('not_allowed');
  expect(await refusalOf(answer(stranger, made, 'accept'))).toBe('not_allowed');
  expect(await refusalOf(stranger.ask('select cancel_call_plan($1)', [made.id]))).toBe('not_allowed');
  expect(await refusalOf(answer(ben, made, 'counter', '11 years'))).toBe('bad_time');
  expect(await answer(ben, made, 'counter', '2 hours')).toBe('proposed');
  expect(await answer(ann, made, 'accept')).toBe('accepted');
  // The plan is already settled, so the decline changes nothing and gives back `accepted`. It also
  // adds no system message, which is why there are two below.
  expect(await answer(ann, made, 'decline')).toBe('accepted');
  const said = `select body from messages where kind = 'system' order by created_at`;
  expect(await ann.ask(said)).toEqual([
    { body: 'Ben suggested another time for the video call.' },
    { body: 'Ann accepted the video call.' },
  ]);
  await ben.ask('select cancel_call_plan($1)', [made.id]);
  // Repeated on purpose: the second cancel passes quietly, and there are three messages, not four.
  await ben.ask('select cancel_call_plan($1)', [made.id]);
  expect(await ann.ask(said)).toHaveLength(3);
  expect(await answer(ben, made, 'accept')).toBe('ended');

  const late = await plan(ann, pair);
  // A start that has come is enough to expire a proposal, both in the list and for an answer,
  // without any sweep in between.
  await db.query('update scheduled_calls set starts_at = now() where id = $1', [late.id]);
  expect(await ann.ask('select status from room_plans($1) where id = $2', [pair.id, late.id])).toEqual([
    { status: 'expired' },
  ]);
  expect(await answer(ben, late, 'accept')).toBe('expired');
  expect(await stranger.ask('select * from room_plans($1)', [pair.id])).toEqual([]);
  for (const at of ['-2 minutes', '11 years']) expect(await refusalOf(plan(ann, pair, { at }))).toBe('bad_time');
  expect(await refusalOf(plan(ann, pair, { kind: 'watch' }))).toBe('not_allowed');
  expect(await refusalOf(plan(ann, pair, { invitees: [stranger.id] }))).toBe('bad_invitees');
});

// The limit of ten counts for one person in one room. Ann's eleventh plan in the pair is refused,
// while her first in the circle and Ben's first in the pair still pass.
it('lets nobody fill the phones of a room with plans', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const [pair, circle] = [await room(db, 'direct', [ann, ben]), await room(db, 'friends', [ann, ben])];
  for (let made = 0; made < 10; made++) await plan(ann, pair);
  await expect(plan(ann, pair)).rejects.toMatchObject({ code: 'PT429', message: 'too many requests' });
  await plan(ann, circle);
  await plan(ben, pair);
});

// With nobody else in the room, `turn_of` is null. Ben enters later and can accept all the same,
// so a null turn must not shut him out.
it('gives a plan made alone to the second one who comes', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const couple = await room(db, 'couple', [ann]);
  const made = await plan(ann, couple, { kind: 'watch' });
  expect(made.turn_of).toBeNull();
  await db.query('select private.enter_room($1, $2, true, true, true, true)', [couple.id, ben.id]);
  expect(await answer(ben, made, 'accept')).toBe('accepted');
});

// Moves the start of one weekly plan instead of waiting, and sweeps after each move. A minute
// after the start it has rung but still stands at its old time; it is moved on later.
it('rings a plan at its start once, and moves a weekly one on', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const circle = await room(db, 'friends', [ann, ben]);
  const weekly = await plan(ann, circle, { weekly: true });
  const sweep = () => db.query('select private.sweep_calls(), private.sweep_plans()');
  await sweep();
  expect(await rings(weekly)).toEqual({ rung: false, ahead: true });
  await db.query(`update scheduled_calls set starts_at = now() - interval '1 minute' where id = $1`, [weekly.id]);
  await sweep();
  expect(await rings(weekly)).toEqual({ rung: true, ahead: false });
  // One week on from eight days ago would still be yesterday. The start has to land in the future,
  // so a single step of seven days would not satisfy `ahead`.
  await db.query(`update scheduled_calls set starts_at = now() - interval '8 days' where id = $1`, [weekly.id]);
  await sweep();
  expect(await rings(weekly)).toEqual({ rung: true, ahead: true });
});

it('lets a room close while its call ends and its plan is answered', async () => {
  // Elsewhere the test ends here and passes without checking anything.
  if (db.kind !== 'server') return; // takes several connections
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const pair = await room(db, 'direct', [ann, ben]);
  const key = keyOf(ann, ben);
  const ring = { kind: 'ring', ringId: 'r', callKey: key, mode: 'direct', callKind: 'audio', to: [ben.id] };
  await relay(ann, `ring:${pair.id}`, 'ring', ring);
  const made = await plan(ann, pair);
  // Declared outside the transaction because it can be awaited only after the commit: both
  // requests may be waiting for the row that the transaction has locked.
  let late: Promise<(string | null)[]> = Promise.resolve([]);
  await db.transaction(async (tx) => {
    await tx.query('select from constellations where id = $1 for update', [pair.id]);
    const bye = relay(ann, `call:${key}`, 'signal', { kind: 'bye', reason: 'hung-up', connected: false });
    late = Promise.all([refusalOf(bye), refusalOf(answer(ben, made, 'accept'))]);
    // Gives both requests time to reach the locked room before it is deleted. They may then go
    // through or be refused, depending on how far they got, but any other error fails the test.
    await pause(100);
    await tx.query('delete from constellations where id = $1', [pair.id]);
  });
  for (const refusal of await late) expect([null, 'not_allowed']).toContain(refusal); // and no deadlock
});
