/*
 * Exercises the push queue from both ends: people write messages, flares and blocks and ask for
 * pushes as themselves, and the service role then claims and finishes what is due. The tests share
 * one database, so each makes its own people and picks out its pushes by a token that ends with
 * the owner's id. A claim takes what is due for everybody, so the order of claims within a test
 * matters. Nobody waits for time to pass: the tests move timestamps in the outbox, the messages or
 * the rate counters instead.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Database } from '../../local/database/database';
import { as, asService, freshDatabase, people, refusalOf, room, type Person, type TestRoom } from './kit';

let db: Database;
// The `void` keeps the hook from returning the database, as vitest gives a meaning to a function
// that a hook returns.
beforeAll(async () => void (db = await freshDatabase()));
afterAll(() => db.close());

type Woken = { batch: string; queued: number };
/**
 * Passes the whole request as one JSON argument and gives back what the caller is told. A refusal
 * rejects the promise, which is what `refusalOf` needs around it.
 */
const ring = async (by: Person, body: Record<string, unknown>) =>
  (await by.ask<{ it: Woken }>('select wake($1) as it', [JSON.stringify(body)]))[0]?.it;
/** Answers how many phones are to get a push at once. */
const wake = async (by: Person, body: Record<string, unknown>) => {
  // Looks into the outbox instead of trusting the caller's answer. The join gives a row for each
  // phone, so one push to somebody with two phones counts as 2, and somebody without a phone
  // counts as 0. Pushes held back by quiet hours have a later `not_before` and are left out, as
  // are phones whose session is over.
  const { rows } = await db.query<{ phones: number }>(
    `select count(*)::int as phones from private.push_outbox o join private.push_tokens t using (user_id)
     where o.batch = $1 and o.not_before <= now() and o.sent_at is null and private.is_live(t.session_id)`,
    [(await ring(by, body))?.batch],
  );
  return rows[0]?.phones;
};
/**
 * Writes under the sender's own member id in that room. The insert makes no push due by itself; a
 * `wake` or `ring` has to follow it.
 */
const say = async (by: Person, where: TestRoom, body: string) =>
  (
    await by.ask<{ id: string }>(
      'insert into messages (constellation_id, sender_member_id, body) values ($1, $2, $3) returning id',
      [where.id, where.member[by.id], body],
    )
  )[0]?.id;
/**
 * `arrived` finds a person's pushes by the id at the end of this token, so keep it there. The
 * words before it are 9 characters long, which the `slice(9)` further down counts on.
 */
const phone = async (of: Person, draws = 0) => {
  await of.ask(`select register_push_token($1, 'android', 'production', $2)`, [`phone of ${of.id}`, draws]);
  return of;
};
type Claimed = {
  id: string;
  token: string;
  kind: string;
  title: string;
  body: string;
  tag: string;
  channel: string;
  draws: number;
  data: Record<string, string>;
};
/** What the phones of one person would get now. */
const arrived = async (of: Person) => {
  // Claims what is due for all people and not just for `of`. Calling this for one person therefore
  // uses up the pushes of the others too, and a test that needs several people's pushes has to
  // claim once and share them out.
  const claimed = await asService(db)<Claimed>('select * from claim_pushes()');
  // Finishing marks the pushes as sent. Without it they would come back in a later claim once
  // their hold has run out.
  await asService(db)('select finish_pushes($1::bigint[], null)', [claimed.map(({ id }) => id)]);
  return claimed.filter(({ token }) => token.endsWith(of.id));
};
/**
 * Builds an upsert from the object: its keys become column names and its values quoted literals,
 * which Postgres reads in the type of the column. `{ calls: false }` gives `calls = 'false'`.
 * Values must hold no single quote. Columns that are not named keep what an earlier call set, so
 * preferences add up within a test.
 */
const prefer = (of: Person, what: Record<string, unknown>) =>
  of.ask(`insert into notification_prefs (user_id, ${Object.keys(what)}) values ('${of.id}', ${Object.values(what).map((value) => `'${value}'`)})
    on conflict (user_id) do update set ${Object.keys(what).map((name) => `${name} = excluded.${name}`)} returning *`);

/** Begins half an hour ago and lasts for another one. */
const beQuiet = async (of: Person) => {
  // Whole minutes since midnight in Tokyo, the same zone that is stored below. Both must agree, or
  // the quiet spell would not lie around the present moment.
  const { rows } = await db.query<{ minute: number }>(
    `select extract(epoch from (now() at time zone 'Asia/Tokyo')::time)::int / 60 as minute`,
  );
  const minute = rows[0]?.minute ?? 0;
  // Adding 1410 modulo 1440 takes off 30 minutes without going below zero. At 00:10 the minute is
  // 10, so the spell runs from 1420 (23:40) to 40 (00:40) and crosses midnight; all seven days are
  // chosen so that this makes no difference.
  await prefer(of, {
    quiet_on: true,
    quiet_start: (minute + 1410) % 1440,
    quiet_end: (minute + 30) % 1440,
    quiet_days: '{1,2,3,4,5,6,7}',
    tz: 'Asia/Tokyo',
  });
};

it('announces a message once, in the words that its reader allows', async () => {
  const [ann, ben, cleo, dora] = await people(db, 'Ann', 'Ben', 'Cleo', 'Dora');
  for (const person of [ann, ben, cleo, dora]) await phone(person);
  const circle = await room(db, 'friends', [ann, ben, cleo, dora]);
  await prefer(cleo, { previews: false });
  await dora.ask('select set_chat_muted($1, true)', [circle.id]);
  // Longer than a push may show, so that the cut to 140 characters can be seen.
  const messageId = await say(ann, circle, 'x'.repeat(200));
  const body = { kind: 'message', roomId: circle.id, line: 'is rich' };
  // Of the three readers Dora has muted the room, which leaves 2. Ann's second request finds
  // nothing new to announce, and Ben has written nothing that he could announce.
  expect([await wake(ann, body), await wake(ann, body), await wake(ben, body)]).toEqual([2, 0, 0]);
  // Three claims run at once and must share out the pushes without handing one to two senders. A
  // further claim finds nothing, because claimed pushes are held although nobody has finished
  // them.
  const claim = () => asService(db)<Claimed>('select * from claim_pushes()');
  const claimed = (await Promise.all([claim(), claim(), claim()]))
    .flat()
    .toSorted((a, b) => b.body.length - a.body.length);
  expect(await claim()).toEqual([]);
  // Sorted by the length of the body, Ben's 140 characters come before Cleo's 14. She has previews
  // off and gets neutral words in place of the message.
  expect(claimed.map((push) => [push.token.slice(9), push.title, push.body.length, push.tag, push.channel])).toEqual([
    [ben.id, 'Ann · Evening', 140, `room-${circle.id}`, 'messages_v3'],
    [cleo.id, 'Ann · Evening', 'said something'.length, `room-${circle.id}`, 'messages_v3'],
  ]);
  // The `line` comes from the stored message; the 'is rich' that the request brought along is
  // ignored. All values are strings, numbers such as the style included.
  expect(claimed[0]?.data).toEqual({
    kind: 'message',
    roomId: circle.id,
    sender: ann.id,
    from: ann.id,
    who: 'Ann',
    line: 'x'.repeat(140),
    style: '1',
    messageId,
    chat: 'Evening',
  });
  // A claim that was never finished runs out after a minute, so the push is due again and is not
  // lost with a sender that broke down.
  await db.query(`update private.push_outbox set claimed_at = now() - interval '61 seconds'`);
  expect(await arrived(ben)).toHaveLength(1);
  expect(await refusalOf(wake(ann, { ...body, roomId: randomUUID() }))).toBe('not_allowed');
});

it('keeps what can wait until the quiet hours end, and lets check-ins through', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  await phone(ben);
  const pair = await room(db, 'direct', [ann, ben]);
  await beQuiet(ben);
  const first = await say(ann, pair, 'Awake?');
  // Both requests are accepted but nothing is due: the message and the movement notice fall into
  // Ben's quiet hours.
  expect(await wake(ann, { kind: 'message', roomId: pair.id })).toBe(0);
  expect(await wake(ann, { kind: 'watch', roomId: pair.id })).toBe(0);
  await ann.ask(`select send_flare($1, $2, 'home_safe', 'Home safe?')`, [pair.id, pair.member[ben.id]]);
  expect(await wake(ann, { kind: 'flare', roomId: pair.id, to: [ben.id] })).toBe(1);
  // Only the flare is claimed here. The held message stays in the outbox for the steps below.
  const [flare] = await arrived(ben);
  expect(flare).toMatchObject({
    kind: 'flare',
    title: 'Home safe?',
    body: 'Ann',
    data: { style: '2', fkind: 'home_safe' },
  });
  // The answers travel as JSON text, since the data of a push holds strings alone. Without a flare
  // the parse throws, which fails the test as well.
  expect(JSON.parse(flare?.data.answers ?? '')).toContainEqual({ op: 'answer', answer: 'Later', label: 'Not yet' });
  // Stands for the end of the quiet hours: whatever still waits for Ben becomes due now.
  const later = () =>
    db.query('update private.push_outbox set not_before = now() where user_id = $1 and sent_at is null', [ben.id]);
  await say(ann, pair, 'Sleep well');
  await wake(ann, { kind: 'message', roomId: pair.id });
  await later();
  expect((await arrived(ben)).map(({ body }) => body)).toEqual(['Sleep well']); // one notification for a room
  await say(ann, pair, 'One more');
  await wake(ann, { kind: 'message', roomId: pair.id });
  // Reads up to the newest message before the held push is due, so that push has lost its purpose
  // and must not go out.
  await ben.ask('select mark_room_read($1, id) from messages order by created_at desc limit 1', [pair.id]);
  await later();
  expect([first !== undefined, await arrived(ben)]).toEqual([true, []]);
});

it('says how low a battery is and who sets off, without message text too, and never hours later', async () => {
  const [ann, ben, cleo, dora] = await people(db, 'Ann', 'Ben', 'Cleo', 'Dora');
  for (const person of [ben, cleo, dora]) await phone(person);
  const circle = await room(db, 'friends', [ann, ben, cleo, dora]);
  // Has no condition and still changes Ann's rows alone, because people can update no membership
  // but their own.
  await ann.ask('update memberships set share_exact = true');
  for (const watcher of [ben, cleo, dora]) {
    await watcher.ask('select set_movement_watch($1, true)', [circle.member[ann.id]]);
  }
  await prefer(ben, { previews: false });
  await beQuiet(cleo);
  await prefer(dora, { battery_low: false });
  // There is one beacon for each member, so the second call updates the row of the first. Writing
  // it is enough to queue the notices; no `wake` is involved.
  const beacon = (motion: string, battery: number) =>
    ann.ask(
      `insert into beacons (member_id, captured_at, exact_lat, exact_lng, exact_at, exact_motion, battery_pct)
       values ($1, now(), 52.5, 13.4, now(), $2, $3)
       on conflict (member_id) do update set exact_motion = excluded.exact_motion, battery_pct = excluded.battery_pct`,
      [circle.member[ann.id], motion, battery],
    );
  // The first beacon sets the starting point, at rest and with 11%, and tells nobody anything. The
  // second goes down to 9% and starts to move, which makes two notices. Ben gets both in full
  // although his previews are off.
  await beacon('still', 11);
  await beacon('walking', 9);
  expect((await arrived(ben)).map(({ body }) => body)).toEqual(['Battery 9%', 'Started walking']);
  // Reads the outbox directly, as `arrived(ben)` has already claimed Dora's push too. It also
  // shows more than a claim would: for Cleo nothing is even waiting, so no stale notice can follow
  // her quiet hours.
  const told = async (to: Person) =>
    (await db.query<{ body: string }>('select body from private.push_outbox where user_id = $1', [to.id])).rows;
  expect([await told(cleo), await told(dora)]).toEqual([[], [{ body: 'Started walking' }]]);
});

it('sends no call and no check-in to whoever has switched them off', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  await phone(ben);
  const pair = await room(db, 'direct', [ann, ben]);
  const to = { roomId: pair.id, to: [ben.id] };
  // Each round sends a new flare and takes a new `ringId`, so that the second round is no repeat
  // of the first.
  async function reached() {
    const call = { kind: 'call', ...to, mode: 'direct', media: 'audio', ringId: randomUUID() };
    // Sorting the two ids gives the same key whichever of the two calls.
    const callKey = `dm:${[ann.id, ben.id].toSorted().join(':')}`;
    await ann.ask(`select send_flare($1, $2, 'home_safe', 'Home safe?')`, [pair.id, pair.member[ben.id]]);
    return { calls: await wake(ann, { ...call, callKey }), flares: await wake(ann, { kind: 'flare', ...to }) };
  }
  await prefer(ben, { calls: false });
  expect(await reached()).toEqual({ calls: 0, flares: 1 });
  // Calls have to be switched on again by name, as `prefer` leaves unnamed columns as they were.
  await prefer(ben, { calls: true, flares: false });
  expect(await reached()).toEqual({ calls: 1, flares: 0 });
});

it("knows when a quiet spell over midnight ends, in the person's own zone", async () => {
  const [ann] = await people(db, 'Ann');
  await prefer(ann, { quiet_on: true, quiet_start: 1380, quiet_end: 390, quiet_days: '{5}', tz: 'Europe/Berlin' }); // from Friday 23:00 to Saturday 6:30
  const ends = async (at: string) =>
    (await db.query<{ it: string | null }>('select private.quiet_until($1, $2) as it', [ann.id, at])).rows[0]?.it ??
    null;
  const summer = '2026-07-04T04:30:00.000Z';
  // Berlin is two hours ahead of UTC in July, so the spell runs from 21:00Z on Friday to 04:30Z on
  // Saturday. Its first second belongs to it and its end does not. The last two cases are 5:00 on
  // Friday, which would be the tail of a Thursday spell, and 23:30 on Saturday; neither day is
  // chosen.
  const cases: [string, string | null][] = [
    ['2026-07-03T20:59:59Z', null],
    ['2026-07-03T21:00:00Z', summer],
    ['2026-07-04T04:29:59Z', summer],
    ['2026-07-04T04:30:00Z', null],
    ['2026-07-03T03:00:00Z', null],
    ['2026-07-04T21:30:00Z', null],
  ];
  for (const [at, end] of cases) {
    // Brings the answer into one notation before comparing; null passes through and means that no
    // quiet spell is on.
    const got = await ends(at);
    expect([at, got && new Date(got).toISOString()]).toEqual([at, end]);
  }
  // A zone that does not exist may be stored and must not make the function fail. Its answer is
  // left unchecked.
  await prefer(ann, { tz: 'Mars/Base' });
  await ends('2026-07-04T02:00:00Z');
});

it("rings people of the room, and stops only rings of one's own", async () => {
  const [ann, ben, cleo, stranger] = await people(db, 'Ann', 'Ben', 'Cleo', 'Stray');
  for (const person of [ben, cleo, stranger]) await phone(person, 2);
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  const call = {
    kind: 'call',
    roomId: circle.id,
    to: [ben.id, stranger.id],
    callKey: `dm:${[ann.id, ben.id].toSorted().join(':')}`,
    mode: 'direct',
    media: 'video',
    ringId: randomUUID(),
    title: 'Mum',
    line: 'is in need',
  };
  // Two people are named in `to` and both have phones, but the stranger is not in the room, so
  // only Ben's phone counts.
  expect(await wake(ann, call)).toBe(1);
  // This claim also uses up Ben's ring, which is why Ann rings once more below. The same `ringId`
  // may ring again after it was sent.
  expect(await arrived(stranger)).toEqual([]);
  await wake(ann, call);
  // Who calls and what the line says are set by the database; the 'Mum' and 'is in need' of the
  // request do not get through. The 2 draws are those that the phone was registered with.
  expect(await arrived(ben)).toMatchObject([
    {
      kind: 'call',
      draws: 2,
      channel: 'calls_v2',
      data: { who: 'Ann', line: 'is calling you', ringId: call.ringId, media: 'video' },
    },
  ]);
  // Cleo is in the room, but she is not one of the two whose ids make up the `callKey`.
  expect(await refusalOf(wake(cleo, { ...call, ringId: randomUUID() }))).toBe('not_allowed');
  const cancel = { ...call, kind: 'call-cancel', why: 'answered' };
  // Somebody else's cancel is no error and simply reaches no phone, while the caller's own does.
  expect([await wake(cleo, cancel), await wake(ann, cancel)]).toEqual([0, 1]);
  expect(await arrived(ben)).toMatchObject([{ kind: 'call-cancel', channel: null, data: { why: 'answered' } }]);
  // The end of the ring goes out as a signal here, without a push. A call push that is asked for
  // later with the same `ringId` must then not start the phone ringing.
  await ann.ask('select relay_signal($1, $2, $3)', [
    `ring:${circle.id}`,
    'ring',
    JSON.stringify({ kind: 'cancel', ringId: call.ringId, why: 'hung-up' }),
  ]);
  expect(await wake(ann, call)).toBe(0); // it was overtaken by its end
  // A new `ringId` keeps this apart from the ring that has just ended, so the 0 comes from the
  // block alone. Ann gets no refusal that would give it away.
  await ben.ask('insert into blocks (blocker_id, blocked_id) values ($1, $2)', [ben.id, ann.id]);
  expect(await wake(ann, { ...call, ringId: randomUUID() })).toBe(0); // as if his phone were off
  expect(await arrived(ben)).toEqual([]);
});

it("silences nobody else's ring by its id in another room", async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  await phone(ben);
  const [circle, other] = [await room(db, 'friends', [ann, ben, cleo]), await room(db, 'friends', [cleo, ben])];
  const call = { kind: 'call', to: [ben.id], mode: 'group', media: 'audio', ringId: randomUUID() };
  await wake(ann, { ...call, roomId: circle.id, callKey: `group:${circle.id}` });
  const same = { ...call, roomId: other.id, callKey: `group:${other.id}` };
  // Cleo uses Ann's `ringId` in a room where she may call Ben herself. Ringing with it is refused
  // and cancelling it reaches nobody, so Ann's ring is still there to be claimed.
  expect(await refusalOf(wake(cleo, same))).toBe('not_allowed');
  expect(await wake(cleo, { ...same, kind: 'call-cancel' })).toBe(0);
  expect(await arrived(ben)).toMatchObject([{ kind: 'call', title: 'Ann' }]);
});

it('tells of a missed call where the ring stood, for a day, and only whoever wants to hear of calls now', async () => {
  const [ann, ben, cleo, dora] = await people(db, 'Ann', 'Ben', 'Cleo', 'Dora');
  for (const person of [ben, cleo, dora]) await phone(person);
  const circle = await room(db, 'friends', [ann, ben, cleo, dora]);
  const to = [ben.id, cleo.id, dora.id];
  const call = { kind: 'call', roomId: circle.id, to, mode: 'group', media: 'audio', callKey: `group:${circle.id}` };
  // A `ringId` can be any text and need not be a UUID.
  const ringId = 'slept through';
  await wake(ann, { ...call, ringId });
  expect(await arrived(ben)).toMatchObject([{ tag: `call-${ringId}` }]);
  // The preferences change only after the ring has reached all three phones, so every one of them
  // still has a ring to take down.
  await prefer(cleo, { calls: false });
  await beQuiet(dora);
  await wake(ann, { ...call, ringId, kind: 'call-cancel', why: 'gone' });
  // Claims directly because the pushes of three people have to be looked at together.
  const told = await asService(db)<Claimed & { ttl_s: number }>('select * from claim_pushes()');
  // All three get the cancel with the tag of the ring, so it takes the place of that ring. Only
  // Ben's has a channel and a body. Cleo no longer wants calls and Dora is in quiet hours, so
  // theirs carry neither, but they are not held back.
  for (const [{ id }, channel, body] of [
    [ben, 'messages_v3', 'Missed call'],
    [cleo, null, null],
    [dora, null, null],
  ] as const) {
    const push = told.find(({ token }) => token.endsWith(id));
    expect(push).toMatchObject({ kind: 'call-cancel', tag: `call-${ringId}`, channel, title: 'Ann · Evening', body });
    // A day has 86,400 seconds, so the push may reach a phone that was off for most of it.
    expect(push?.ttl_s).toBeGreaterThan(80_000);
  }
});

it('lets whoever rang more people into a call stop that ring', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  await phone(cleo);
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  const ring = { kind: 'call', roomId: circle.id, mode: 'group', media: 'audio', callKey: `group:${circle.id}` };
  // Ann starts the call and Ben rings Cleo into it under the same `callKey`. The 'second' ring is
  // his own, which gives him the right to stop it.
  await wake(ann, { ...ring, to: [ben.id], ringId: 'first' });
  expect(await wake(ben, { ...ring, to: [cleo.id], ringId: 'second' })).toBe(1);
  expect(await wake(ben, { ...ring, to: [cleo.id], ringId: 'second', kind: 'call-cancel' })).toBe(1);
  // The ring had not been claimed yet when its cancel came, so Cleo's phone gets the cancel alone.
  expect((await arrived(cleo)).map(({ kind }) => kind)).toEqual(['call-cancel']);
});

it('drops what waited and is no longer wanted', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  await phone(ben);
  const circle = await room(db, 'friends', [ann, ben]);
  // One round: clear the room, write and queue a message, make the change, then count what still
  // reaches Ben. The push is queued before the change, so a 0 shows that it was dropped while it
  // waited. `$message` is filled in as text because the numbered parameters belong to the
  // statement.
  const after = async (...change: [string, unknown[]]) => {
    await db.query('delete from messages where constellation_id = $1', [circle.id]);
    const message = await say(ann, circle, 'Awake?');
    expect(await wake(ann, { kind: 'message', roomId: circle.id })).toBe(1);
    await db.query(change[0].replace('$message', `'${message}'`), change[1]);
    return (await arrived(ben)).length;
  };
  // A bare `select` changes nothing and proves that the push does arrive when nothing speaks
  // against it.
  expect(await after('select', [])).toBe(1);
  expect(await after('update messages set deleted_at = now() where id = $message', [])).toBe(0);
  expect(await after('delete from messages where id = $message', [])).toBe(0);
  const both = [ben.id, ann.id];
  expect(await after('insert into blocks (blocker_id, blocked_id) values ($1, $2)', both)).toBe(0);
  // The block has to go first, or the next round could not queue its message.
  await db.query('delete from blocks where blocker_id = $1', [ben.id]);
  const muted = 'insert into chat_prefs (user_id, constellation_id, muted) values ($1, $2, true)';
  expect(await after(muted, [ben.id, circle.id])).toBe(0);
});

it('sends nothing to a phone whose session is over, and nothing old to a new one', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const circle = await room(db, 'friends', [ann, ben]);
  const session = randomUUID();
  await db.query('insert into auth.sessions (id, user_id) values ($1, $2)', [session, ben.id]);
  // Ties the phone to a session that the test can end by itself.
  await as(db, ben.id, { session_id: session })('select register_push_token($1)', [`old ${ben.id}`]);
  const announce = async () => {
    await say(ann, circle, 'Hello');
    return wake(ann, { kind: 'message', roomId: circle.id });
  };
  expect(await announce()).toBe(1);
  await db.query('delete from auth.sessions where id = $1', [session]);
  // The push was queued while the session was live; the claim looks at the session again. After
  // that a new message counts no phone at all.
  expect(await arrived(ben)).toEqual([]);
  expect(await announce()).toBe(0);
  await phone(ben);
  // The phone registered just now does not inherit what was queued for the old one, and the row
  // below is the only token that Ben has left.
  expect(await arrived(ben)).toEqual([]);
  expect((await db.query('select token from private.push_tokens where user_id = $1', [ben.id])).rows).toHaveLength(1);
});

it('gives a phone to whoever registered it last, and forgets dead ones', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const register = (by: Person) => by.ask(`select register_push_token('shared')`);
  await register(ann);
  await register(ben);
  // Ann was the first owner, but the token is Ben's by now, so her request must not remove it.
  await ann.ask(`select forget_push_token('shared')`);
  const owner = async () => (await db.query(`select user_id from private.push_tokens where token = 'shared'`)).rows;
  expect(await owner()).toEqual([{ user_id: ben.id }]);
  // The second argument lists tokens that no longer work, and finishing deletes them. The empty
  // first one finishes no push.
  await asService(db)(`select finish_pushes('{}', '{shared}')`);
  expect(await owner()).toEqual([]);
  expect(await refusalOf(ann.ask('select * from claim_pushes()'))).toContain('permission denied');
});

it('reaches whoever signs in on a phone whose last session is over, and knows one phone for each session', async () => {
  const [ben, cleo] = await people(db, 'Ben', 'Cleo');
  const signIn = async (of: Person) => {
    const session = randomUUID();
    await db.query('insert into auth.sessions (id, user_id) values ($1, $2)', [session, of.id]);
    return {
      session,
      register: (token: string) => as(db, of.id, { session_id: session })('select register_push_token($1)', [token]),
    };
  };
  const [his, hers] = [await signIn(ben), await signIn(cleo)];
  await his.register('the phone');
  await db.query('delete from auth.sessions where id = $1', [his.session]);
  // Both tokens come from one session, so the second replaces the first. 'the phone' also passes
  // from Ben to Cleo, as his session has ended.
  for (const token of ['an early name', 'the phone']) await hers.register(token);
  const { rows } = await db.query(
    'select token, user_id, private.is_live(session_id) as live from private.push_tokens where user_id = any ($1)',
    [[ben.id, cleo.id]],
  );
  expect(rows).toEqual([{ token: 'the phone', user_id: cleo.id, live: true }]);
});

it('tells a caller nothing of mutes, blocks and phones, but whether a call got through', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const pair = await room(db, 'direct', [ann, ben]);
  // Each round writes a new message and takes a new `ringId`, so the numbers differ only by what
  // Ben has changed in between.
  const answers = async () => {
    await say(ann, pair, 'Hello');
    const call = { kind: 'call', roomId: pair.id, to: [ben.id], mode: 'direct', media: 'audio', ringId: randomUUID() };
    const callKey = `dm:${[ann.id, ben.id].toSorted().join(':')}`;
    const told = [await ring(ann, { kind: 'message', roomId: pair.id }), await ring(ann, { ...call, callKey })];
    return told.map((each) => each?.queued);
  };
  // For a message Ann is told 1 even though Ben has no phone, and she is told the same after the
  // block. For a call she learns whether it got through: 0 without a phone, 1 with three of them,
  // and 0 again once blocked.
  expect(await answers()).toEqual([1, 0]);
  for (const token of ['one', 'two', 'three']) await ben.ask('select register_push_token($1)', [token]);
  expect(await answers()).toEqual([1, 1]);
  await ben.ask('insert into blocks (blocker_id, blocked_id) values ($1, $2)', [ben.id, ann.id]);
  expect(await answers()).toEqual([1, 0]);
});

it('lets nobody flood a phone with rings, invitations or plans, and a ring still ends', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  await phone(ben);
  const pair = await room(db, 'direct', [ann, ben]);
  // ten plans an hour are all that a room takes, so these come as if made in others
  await db.query(
    `select private.push(array[$1::uuid], $2, 'message', $3, 'suggests a call', jsonb_build_object('plan', n, 'answers', 1), 'plan-' || n)
     from generate_series(1, 50) n`,
    [ben.id, ann.id, pair.id],
  );
  const callKey = `dm:${[ann.id, ben.id].toSorted().join(':')}`;
  const call = { roomId: pair.id, to: [ben.id], mode: 'direct', media: 'audio', callKey };
  // Ageing the counters by 61 seconds before every tenth ring ends any window of a minute, so what
  // stops the later rings is a limit over a longer time.
  for (let n = 0; n < 30; n++) {
    if (n % 10 === 0) await db.query(`update private.rates set since = since - interval '61 seconds'`);
    await ring(ann, { ...call, kind: 'call', ringId: `ring ${n}` });
  }
  await ring(ann, { ...call, kind: 'call-cancel', ringId: 'ring 29' });
  const kinds = (await arrived(ben)).map(({ kind }) => kind);
  const count = (wanted: string) => kinds.filter((kind) => kind === wanted).length;
  // Of 50 plans and 30 rings 20 each get through. The cancel still arrives, although the rings
  // before it had used up their share.
  expect([count('message'), count('call'), count('call-cancel')]).toEqual([20, 20, 1]);
  let ends = 0;
  for (let n = 0; n < 70; n++) {
    await ring(ann, { ...call, kind: 'call-cancel', ringId: 'ring 29' });
    ends += (await arrived(ben)).length;
  }
  // Together with the cancel above this makes 60, so cancels have a limit as well, but a much
  // wider one than rings.
  expect(ends).toBe(59);
  const long = { ...call, kind: 'call-cancel', ringId: 'ring 29', callKey: 'x'.repeat(10_000) };
  expect(await refusalOf(ring(ann, long))).toBe('not_allowed');
  const family = await room(db, 'family', [ann]);
  // Each round invites, announces, lets the phone take the push and withdraws again. 20 of the 25
  // invitations reach it.
  let invitations = 0;
  for (let n = 0; n < 25; n++) {
    const [{ it: invitationId } = { it: '' }] = await ann.ask<{ it: string }>('select add_member($1, $2) as it', [
      family.id,
      ben.id,
    ]);
    await ring(ann, { kind: 'invite', invitationId });
    invitations += (await arrived(ben)).length;
    await ann.ask('select withdraw_invitation($1)', [invitationId]);
  }
  expect(invitations).toBe(20);
  // None of these limits may keep an ordinary message from the same person away.
  await say(ann, pair, 'Hello');
  expect(await wake(ann, { kind: 'message', roomId: pair.id })).toBe(1);
});

it('takes deleted words back from the phones that show them, and keeps none to be sent', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  for (const person of [ben, cleo]) await phone(person);
  await beQuiet(cleo);
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  const secret = await say(ann, circle, 'The party is at 8');
  await wake(ann, { kind: 'message', roomId: circle.id });
  expect(await arrived(ben)).toHaveLength(1);
  await ann.ask('select delete_message_for_everyone($1)', [secret]);
  // Casting the whole row to text searches every column, the data included. It covers the push
  // already sent to Ben and the one still waiting for Cleo.
  expect((await db.query(`select from private.push_outbox o where o::text like '%party%'`)).rows).toEqual([]);
  await ring(ann, { kind: 'chat-clear', roomId: circle.id });
  // Exactly one clear arrives, and it names the deleted message so that the phone can take down
  // the right notification.
  expect(await arrived(ben)).toMatchObject([
    { kind: 'chat-clear', channel: null, data: { kind: 'chat-clear', roomId: circle.id, messageId: secret } },
  ]);
  // Ends Cleo's quiet hours. She was never shown the message, so there is nothing to take back
  // from her either.
  await db.query('update private.push_outbox set not_before = now()');
  expect(await arrived(cleo)).toEqual([]);
  // Each round queues a message and deletes it at once. If deleted ones were not counted, all 70
  // would fit in.
  for (let n = 0; n < 70; n++) {
    const words = await say(ann, circle, 'Again');
    await ring(ann, { kind: 'message', roomId: circle.id });
    await ann.ask('select delete_message_for_everyone($1)', [words]);
  }
  const { rows } = await db.query(`select from private.push_outbox where user_id = $1 and kind = 'message'`, [ben.id]);
  expect(rows).toHaveLength(60); // taking words back makes no room for more
});

it('tells of what is still unread when the last words that it told of are deleted', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  for (const person of [ben, cleo]) await phone(person);
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  await beQuiet(cleo);
  // Leaves each message sent to Ben, so a later deletion concerns something that his phone shows.
  const tell = async (body: string) => {
    const message = await say(ann, circle, body);
    await ring(ann, { kind: 'message', roomId: circle.id });
    expect(await arrived(ben)).toMatchObject([{ kind: 'message', body }]);
    return message;
  };
  const shown = async (of: Person) => (await arrived(of)).map(({ kind, title, body }) => [kind, title, body]);
  const remove = (message: string | undefined) => ann.ask('select delete_message_for_everyone($1)', [message]);
  const first = await tell('Are you up?');
  await tell('Can you pick up the kids at 3?');
  const wrong = await tell('Wrong chat');
  const clear = ['chat-clear', 'Velmora', null];
  // The newest message goes, so Ben's phone is cleared and then told of the newest one that is
  // left unread.
  await remove(wrong);
  expect(await shown(ben)).toEqual([clear, ['message', 'Ann · Evening', 'Can you pick up the kids at 3?']]);
  // Ben's notification already shows a later message than this one, so nothing has to be told
  // again.
  await remove(first);
  expect(await shown(ben)).toEqual([clear]);

  await db.query('update private.push_outbox set not_before = now() where sent_at is null'); // her quiet hours are over
  // Cleo's one waiting push has followed the deletions: 'Wrong chat' is gone and the newest words
  // that remain have taken its place.
  expect(await shown(cleo)).toEqual([['message', 'Ann · Evening', 'Can you pick up the kids at 3?']]);
  const last = await tell('Never mind');
  // With everything read, deleting the last message leaves nothing to tell again.
  await ben.ask('select mark_room_read($1, $2)', [circle.id, last]);
  await remove(last);
  expect(await shown(ben)).toEqual([clear]);

  const slip = await tell('Wrong chat again');
  await say(ann, circle, 'This one'); // its own announcement is still on its way
  // The message after the deleted one has not been announced yet. Telling it here would make the
  // `ring` below a second notification for the same words.
  await remove(slip);
  expect(await shown(ben)).toEqual([clear]);
  await ring(ann, { kind: 'message', roomId: circle.id });
  expect(await shown(ben)).toEqual([['message', 'Ann · Evening', 'This one']]);

  // This push is still unclaimed when its message is deleted, so it simply disappears and no clear
  // is needed.
  const unsent = await say(ann, circle, 'Taken back before it went out');
  await ring(ann, { kind: 'message', roomId: circle.id });
  await remove(unsent);
  expect(await shown(ben)).toEqual([]); // he still sees the one before
});

it("calls nobody again and again to somebody else's words, whoever writes and deletes beside them", async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  await phone(ben);
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  const tell = async (by: Person, body: string) => {
    const message = await say(by, circle, body);
    await ring(by, { kind: 'message', roomId: circle.id });
    return message;
  };
  await tell(ann, 'Are you up?');
  await arrived(ben);
  let again = 0;
  for (let time = 0; time < 20; time++) {
    const message = await tell(cleo, 'Wrong chat');
    // Cleo's message must have been sent before she deletes it, or its deletion would have no
    // reason to bring back Ann's words.
    await arrived(ben);
    await cleo.ask('select delete_message_for_everyone($1)', [message]);
    again += (await arrived(ben)).filter(({ body }) => body === 'Are you up?').length;
  }
  // Ann's message stays unread all the time, so each of the 20 deletions could tell it again. Only
  // 4 do.
  expect(again).toBe(4);
});

it('sends nothing after quiet hours that is no longer the business of its reader', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  await phone(ben);
  const circle = await room(db, 'friends', [ann, ben]);
  const ask = () => ann.ask(`select send_flare($1, $2, 'home_safe', 'Home?')`, [circle.id, circle.member[ben.id]]);
  // Nothing is claimed from here to the last line. The flare, the message and the invitation are
  // all queued while Ben is still entitled to them, and have lost their reason by the time they
  // are claimed.
  await ask();
  await wake(ann, { kind: 'flare', roomId: circle.id, to: [ben.id] });
  await say(ann, circle, 'Ben must not know');
  await wake(ann, { kind: 'message', roomId: circle.id });
  const other = await room(db, 'family', [ann]);
  const [{ it: invitationId } = { it: '' }] = await ann.ask<{ it: string }>('select add_member($1, $2) as it', [
    other.id,
    ben.id,
  ]);
  expect(await wake(ann, { kind: 'invite', invitationId })).toBe(1);
  await ann.ask('select withdraw_invitation($1)', [invitationId]);
  await ann.ask('select remove_member($1)', [circle.member[ben.id]]);
  expect(await arrived(ben)).toEqual([]);
});

it('makes up for an announcement that was cut, once and not at once', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  await phone(ben);
  const pair = await room(db, 'direct', [ann, ben]);
  const sweep = async () => {
    await asService(db)('select sweep()');
    return (await arrived(ben)).map(({ kind, body }) => [kind, body]);
  };
  const age = (table: string) => db.query(`update ${table} set created_at = created_at - interval '15 seconds'`);
  // The messages are aged by 15 seconds below. Without this they would seem older than Ben's
  // membership.
  await db.query(`update memberships set joined_at = joined_at - interval '1 minute'`);
  await say(ann, pair, 'Are you up?');
  await ann.ask(`select send_flare($1, $2, 'home_safe', 'Home safe?')`, [pair.id, pair.member[ben.id]]);
  expect(await sweep()).toEqual([]); // the phone's own call may still be on its way
  await age('messages');
  await age('flares');
  // Sorted because the order of the two does not matter. The next sweep must find them already
  // made up for.
  expect((await sweep()).toSorted()).toEqual([
    ['flare', 'Ann'],
    ['message', 'Are you up?'],
  ]);
  expect(await sweep()).toEqual([]);
});

it('takes the notifications of a room from all phones once its reader has read it on one', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const pair = await room(db, 'direct', [ann, ben]);
  // Both tokens end with Ben's id, so `arrived` counts the pushes of both devices.
  for (const token of ['phone', 'tablet']) await ben.ask('select register_push_token($1)', [`${token} ${ben.id}`]);
  const first = await say(ann, pair, 'One');
  const last = await say(ann, pair, 'Two');
  await wake(ann, { kind: 'message', roomId: pair.id });
  // Two messages on two phones make two pushes and not four, as a room has one notification on
  // each phone.
  expect(await arrived(ben)).toHaveLength(2);
  const read = async (message: string | undefined) => {
    await ben.ask('select mark_room_read($1, $2)', [pair.id, message]);
    return (await arrived(ben)).map(({ kind, data }) => [kind, data.roomId, data.messageId]);
  };
  // The second message is still unread, so the notification stays. Only reading the last one
  // clears both phones, and reading it again sends nothing more.
  expect(await read(first)).toEqual([]);
  expect(await read(last)).toEqual(Array(2).fill(['chat-clear', pair.id, undefined]));
  expect(await read(last)).toEqual([]);
});
