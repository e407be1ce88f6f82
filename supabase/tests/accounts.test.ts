/*
 * Runs the account functions of the database as real callers would: sign-in checks, devices,
 * birthdays, reports, crash records and deletion of an account. One database is made before the
 * tests and serves them all, so rows that one test leaves are there for the next, and tests that
 * read a whole table depend on their order. People made for a test ask with their own rights,
 * while direct queries on the database prepare rows, move times back or look at what was kept.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Database } from '../../local/database/database';
import { as, asService, freshDatabase, people, refusalOf, room, type Person } from './kit';

/**
 * Shared by the tests below and not emptied between them. A count over a whole table therefore
 * includes what earlier tests wrote.
 */
let db: Database;
// The void keeps the database from becoming the result of the hook, which Vitest would otherwise
// get back.
beforeAll(async () => void (db = await freshDatabase()));
afterAll(() => db.close());

type Checked = { result: string; left?: number; until?: string };
/**
 * Asks as the service, since people themselves may not call this function. With the defaults it is
 * a wrong guess from no known network, so that the lock on an address can be tried apart from the
 * limit on a network.
 */
const check = async (email: string, password = 'wrong', ip: string | null = null) =>
  (await asService(db)<{ it: Checked }>('select sign_in_check($1, $2, $3) as it', [email, password, ip]))[0]?.it;
/**
 * Writes the hash straight into the table, without a call to any function of the app. The lock
 * must therefore end through this update itself. Cost 4 is the lowest that bcrypt takes, which
 * keeps the tests quick.
 */
const setPassword = (of: Person, password: string) =>
  db.query(
    `update auth.users set encrypted_password = extensions.crypt($2, extensions.gen_salt('bf', 4)) where id = $1`,
    [of.id, password],
  );

it('locks an address after five wrong passwords, known or not, until a new one is set', async () => {
  const [ann] = await people(db, 'Ann');
  // The known address is tried in capitals, and the check further down uses it as it is written,
  // so both spellings must share one count. The unknown address has to give the same answers, or
  // they would tell who has an account.
  for (const email of [ann.email.toUpperCase(), 'nobody@velmora.test']) {
    const answers = [];
    // One after another, for each answer depends on the count before it: 4, 3, 2 and 1 tries left,
    // then the fifth wrong password locks and the sixth finds the lock.
    for (let count = 1; count <= 6; count++) answers.push(await check(email));
    expect(answers).toMatchObject([
      ...[4, 3, 2, 1].map((left) => ({ result: 'wrong', left })),
      { result: 'locked' },
      { result: 'locked' },
    ]);
    // Taken from the fifth answer, the one that sets the lock. It must reach more than 14 minutes
    // ahead.
    expect(Date.parse(answers[4]?.until ?? '') - Date.now()).toBeGreaterThan(14 * 60_000);
  }
  // Another password gets no other answer while the lock holds.
  expect(await check(ann.email, 'evening-light')).toMatchObject({ result: 'locked' });
  // Has the shape of Supabase's password verification hook: it is told whether the password was
  // valid and decides whether the sign-in goes on. It must keep the same locks as the check, or
  // one way in would get round the other.
  const attempt = async (valid: boolean) =>
    (
      await db.query<{ it: { decision: string } }>('select password_attempt($1) as it', [
        JSON.stringify({ user_id: ann.id, valid }),
      ])
    ).rows[0]?.it.decision;
  // Even a valid password is turned away here, because the wrong ones counted by the check have
  // locked the account.
  expect(await attempt(true)).toBe('reject');
  await setPassword(ann, 'morning-light');
  expect(await attempt(true)).toBe('continue');
  expect(await check(ann.email, 'morning-light')).toEqual({ result: 'ok' });
  // The new password has cleared the count, so four wrong ones pass again and the fifth is
  // rejected, just as with the check.
  for (const decision of ['continue', 'continue', 'continue', 'continue', 'reject'])
    expect(await attempt(false)).toBe(decision);
  // Moves each lock back in time instead of waiting for it to run out. The next wrong password
  // then starts a fresh count, with 4 left.
  await db.query(
    `update private.sign_in_locks set since = now() - interval '16 minutes', locked_until = now() - interval '1 minute'`,
  );
  expect(await check(ann.email)).toEqual({ result: 'wrong', left: 4 });
  expect(await refusalOf(ann.ask(`select sign_in_check('a', 'b', null)`))).toContain('permission denied');
});

it('slows down a network that guesses at many addresses, also when it does so at once', async () => {
  // Each guess takes another address and another IP, so no single address comes near its lock.
  // What the guesses share is the first half of the IPv6 address, the /64 network.
  const guesses = Array.from({ length: 32 }, (_, at) => check(`${at}@velmora.test`, 'wrong', `2001:db8:0:1::${at}`));
  const answers = (await Promise.all(guesses)).map((answer) => answer?.result);
  // Sorted, slow_down comes before wrong. Places 1 and 2 being slow_down and wrong means that two
  // of the 32 were slowed and thirty were let through, even though all ran at once.
  expect(answers.toSorted().slice(1, 3)).toEqual(['slow_down', 'wrong']);
  expect(await check('one.more@velmora.test', 'wrong', '2001:db8:0:1::1')).toMatchObject({
    result: 'slow_down',
    retry_at: expect.any(String),
  });
  // The same address from the neighbouring /64 is merely wrong, so the limit belongs to the
  // network and not to the address asked for.
  expect(await check('one.more@velmora.test', 'wrong', '2001:db8:0:2::1')).toMatchObject({ result: 'wrong' });
}, 30_000);

it('asks a new account for a code first and then a password', async () => {
  const [ann] = await people(db, 'Ann');
  await db.query(`update auth.users set encrypted_password = '' where id = $1`, [ann.id]);
  // The claim amr is where Supabase notes how a session signed in, so each call plays a session
  // begun in that way.
  const setup = async (method: string) =>
    (await as(db, ann.id, { amr: [{ method, timestamp: 1 }] })<{ it: object }>('select sign_in_setup() as it'))[0]?.it;
  expect(await setup('oauth')).toEqual({ existing: false, email_proved: false, has_password: false, done: false });
  // A code proves the address, but done also waits for a password.
  expect(await setup('otp')).toMatchObject({ email_proved: true, done: false });
  await setPassword(ann, 'evening-light');
  expect(await setup('password')).toEqual({ existing: false, email_proved: true, has_password: true, done: true });
});

it('lists the phones that are signed in, and ends them with their pushes', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  // Makes one signed-in phone: a session, a label and a push token. The token has the same text as
  // the session's id, so the tokens left at the end show which sessions they belonged to.
  const session = async (of: Person) => {
    const id = randomUUID();
    await db.query('insert into auth.sessions (id, user_id) values ($1, $2)', [id, of.id]);
    const ask = as(db, of.id, { session_id: id });
    // The model is longer than allowed and the variant is unknown. Below, the model comes back cut
    // to 80 characters and the variant as development.
    await ask(`select label_this_device($1, 'odd', '1.0.0')`, ['x'.repeat(100)]);
    await db.query(
      `insert into private.push_tokens (token, user_id, session_id, platform, app_variant) values ($1::text, $2, $1::uuid, 'android', 'production')`,
      [id, of.id],
    );
    return { id, ask };
  };
  const [here, there, third, bens] = [await session(ann), await session(ann), await session(ann), await session(ben)];
  const devices = await here.ask('select * from my_devices()');
  expect(devices).toHaveLength(3);
  expect(devices.find((one) => one.is_current)).toMatchObject({
    session_id: here.id,
    model: 'x'.repeat(80),
    variant: 'development',
  });
  // Both times are moved back, or the fresh label or session would make each phone look active
  // within the last minute.
  await db.query(`update private.device_labels set updated_at = now() - interval '1 hour' where user_id = $1`, [
    ann.id,
  ]);
  await db.query(`update auth.sessions set updated_at = now() - interval '50 minutes' where user_id = $1`, [ann.id]);
  // One call from the second phone must renew that phone alone.
  await there.ask('select mark_delivered_everywhere()');
  const lastActive = `select session_id, last_active_at > now() - interval '1 minute' as now from my_devices()`;
  // The active phone is sorted to the front. The other two may come in either order, so their ids
  // are left open.
  expect((await here.ask(lastActive)).toSorted((a, b) => Number(b.now) - Number(a.now))).toEqual([
    { session_id: there.id, now: true },
    ...[here, third].map(() => ({ session_id: expect.any(String), now: false })),
  ]);
  const end = async (id: string) => (await here.ask<{ it: boolean }>('select end_my_session($1) as it', [id]))[0]?.it;
  // Somebody else's session is not ended, one's own is, and a second try finds nothing left to
  // end.
  expect([await end(bens.id), await end(there.id), await end(there.id)]).toEqual([false, true, false]);
  expect(await here.ask('select end_other_sessions() as it')).toEqual([{ it: 1 }]);
  expect((await db.query('select token from private.push_tokens where user_id = $1', [ann.id])).rows).toEqual([
    { token: here.id },
  ]);
  // Even a query that reads no table is refused once the session is gone. PostgREST turns the code
  // PT401 into HTTP status 401.
  await expect(third.ask('select 1')).rejects.toMatchObject({ code: 'PT401' });
  // This way of asking was made before the sessions and belongs to none of them, so there is no
  // phone to keep.
  expect(await refusalOf(ann.ask('select end_other_sessions()'))).toBe('not_allowed');
});

it('keeps a birthday, and its year to oneself', async () => {
  const [ann, ben, stranger] = await people(db, 'Ann', 'Ben', 'Stray');
  const circle = await room(db, 'friends', [ann, ben]);
  // A leap day in a leap year, the edge of what a date may be. The 30th of February is refused
  // even without a year.
  await ann.ask('select set_my_birthday(2, 29, 1992)');
  expect(await refusalOf(ann.ask('select set_my_birthday(2, 30)'))).toBeTruthy();
  expect(await refusalOf(ann.ask('select set_my_birthday(1, 1, 2999)'))).toBe('bad_date');
  const of = 'select * from birthday_of($1)';
  expect(await ann.ask(of, [ann.id])).toEqual([{ month: 2, day: 29, year: 1992 }]);
  expect(await ben.ask(of, [ann.id])).toEqual([{ month: 2, day: 29, year: null }]);
  expect(await ben.ask('select * from room_birthdays($1)', [circle.id])).toEqual([
    { user_id: ann.id, month: 2, day: 29, year: null },
  ]);
  // A row in connections is not enough to see a birthday; the stranger shares no room with Ann.
  await db.query('insert into private.connections (asker, asked) values ($1, $2)', [ann.id, stranger.id]);
  expect(await stranger.ask(of, [ann.id])).toEqual([]);
  await ann.ask('insert into blocks (blocker_id, blocked_id) values ($1, $2)', [ann.id, ben.id]);
  expect(await ben.ask(of, [ann.id])).toEqual([]);
  expect(await ben.ask('select * from room_birthdays($1)', [circle.id])).toEqual([]);
  // The block goes first, so that the empty answer below comes from clearing the birthday and not
  // from the block.
  await ann.ask('delete from blocks');
  await ann.ask('select clear_my_birthday()');
  expect(await ben.ask(of, [ann.id])).toEqual([]);
});

it('lets a report outlive what it reports', async () => {
  const [ann, ben, stranger] = await people(db, 'Ann', 'Ben', 'Stray');
  const pair = await room(db, 'direct', [ann, ben]);
  const [said] = await ben.ask<{ id: string }>(
    `insert into messages (constellation_id, sender_member_id, body) values ($1, $2, 'Open up') returning id`,
    [pair.id, pair.member[ben.id]],
  );
  await ann.ask(
    `insert into reports (reporter_id, reason, note, message_id, subject_member, constellation_id) values ($1, 'threat', 'Again', $2, $3, $4)`,
    [ann.id, said?.id, pair.member[ben.id], pair.id],
  );
  // The stranger is not in the room and names no more than the message's id. The report is taken,
  // but must not bring back the author or the words.
  await stranger.ask(`insert into reports (reporter_id, reason, message_id) values ($1, 'spam', $2)`, [
    stranger.id,
    said?.id,
  ]);
  await db.query('delete from messages where id = $1', [said?.id]);
  // Reads all reports in the shared database, so it has to run before the test below, which adds
  // thirty more.
  expect(
    (await db.query(`select subject_user, evidence ->> 'body' as body from reports order by reason desc`)).rows,
  ).toEqual([
    { subject_user: ben.id, body: 'Open up' },
    { subject_user: null, body: null },
  ]);
});

it('takes only so many reports an hour', async () => {
  const [ann] = await people(db, 'Ann');
  const report = (count: number) =>
    ann.ask(`insert into reports (reporter_id, reason) select $1, 'spam' from generate_series(1, $2::int)`, [
      ann.id,
      count,
    ]);
  // Thirty rows in one statement just fit, so the limit counts rows and not calls. The next one is
  // refused with PT429, HTTP status 429.
  await report(30);
  await expect(report(1)).rejects.toMatchObject({ code: 'PT429' });
});

it('takes crash records within limits, and tells figures to owners alone', async () => {
  const [ann] = await people(db, 'Ann');
  const record = {
    message: 'm'.repeat(400),
    stack: 's',
    where: 'here',
    fatal: true,
    platform: 'android',
    app_version: '1.0.0',
  };
  const log = (records: unknown) => ann.ask('select log_errors($1)', [JSON.stringify(records)]);
  await log(Array.from({ length: 12 }, () => record));
  await log({ message: 'no list' });
  // None of these calls may fail, however odd the list. Of the 12 good records 10 are kept, the
  // object that is no list adds none and these four entries add one, which makes 11.
  await log([null, 'text', {}, { message: { odd: true } }]);
  const kept = async () =>
    (await db.query<{ n: number }>('select count(*)::int as n from private.crash_log')).rows[0]?.n;
  expect(await kept()).toBe(11);
  // Offers 120 more, but a person's records stop at 100: the 11 from before and 89 of these. The
  // figures below therefore show 99 of the long message and 1 other.
  for (let count = 0; count < 12; count++) await log(Array.from({ length: 10 }, () => record));
  expect(await kept()).toBe(100);

  const stats = () => ann.ask<{ it: Record<string, unknown> & { per_day: object[] } }>('select owner_stats(7) as it');
  expect(await refusalOf(stats())).toBe('not_allowed');
  await db.query('insert into private.app_owners values ($1)', [ann.id]);
  expect(await ann.ask('select is_app_owner() as it')).toEqual([{ it: true }]);
  const [{ it: seen } = { it: { per_day: [] } }] = await stats();
  expect(seen.per_day).toHaveLength(7);
  expect(seen).toMatchObject({
    days: 7,
    crashes: [{ message: 'm'.repeat(300), where: 'here', n: 99, fatal: 99 }, { n: 1 }],
  });
  // All accounts were made during this run, so each of them falls within the seven days.
  expect(seen.new_accounts).toBe(seen.accounts);
  // With the call above these make twenty, and the next is one too many. The call refused before
  // Ann was an owner did not count.
  for (let count = 1; count < 20; count++) await stats();
  expect(await stats().catch((error: { code: string }) => error.code)).toBe('PT429');
});

it('forgets somebody who deletes the account, and keeps what others said', async () => {
  // Annabel, not Ann as elsewhere, because the search at the end goes through rows that the other
  // tests left behind.
  const [ann, ben, cleo] = await people(db, 'Annabel', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  const left = await room(db, 'family', [ben, ann]);
  const pair = await room(db, 'direct', [ann, ben]);
  const say = (by: Person, where: { id: string; member: Record<string, string> }, body: string) =>
    by.ask('insert into messages (constellation_id, sender_member_id, body) values ($1, $2, $3)', [
      where.id,
      where.member[by.id],
      body,
    ]);
  // Leaves traces of many kinds before the account goes: messages in three rooms, a wake, a room
  // she has left, a timer for messages and a place.
  for (const where of [circle, left, pair]) await say(ann, where, 'Lanterns tonight');
  await ann.ask('select wake($1)', [JSON.stringify({ kind: 'message', roomId: circle.id })]);
  await say(ben, circle, 'Yes');
  await ann.ask('select leave_constellation($1)', [left.id]);
  await ann.ask('select set_disappearing($1, 86400)', [circle.id]);
  await db.query(`insert into beacons (member_id, captured_at, place_label) values ($1, now(), 'Harbour')`, [
    circle.member[ann.id],
  ]);
  await ann.ask('select delete_my_account()');

  // The two groups stay for Ben, while the room for two goes with her.
  expect(await ben.ask('select id from constellations order by id')).toEqual(
    [circle.id, left.id].toSorted().map((id) => ({ id })),
  );
  expect(
    await cleo.ask('select body from messages where constellation_id = $1 and body is not null', [circle.id]),
  ).toEqual([{ body: 'Yes' }]);
  expect(
    await ben.ask('select user_id from constellation_members($1) where is_creator and is_admin', [circle.id]),
  ).toEqual([{ user_id: ben.id }]);
  // Takes the tables from the catalogue, so a new one is searched without a change here. A
  // regclass as text is quoted and qualified where it must be, so it can stand in the query below.
  const tables = await db.query<{ name: string }>(
    `select c.oid::regclass::text as name from pg_class c where c.relkind = 'r' and c.relnamespace in ('public'::regnamespace, 'private'::regnamespace, 'auth'::regnamespace)`,
  );
  const holding = [];
  for (const { name } of tables.rows) {
    // Casts the whole row to text, so that her name, address, words or place are found in
    // whichever column they lie.
    const found = await db.query(`select from ${name} t where t::text ~ $1`, [`Annabel|${ann.email}|Lanterns|Harbour`]);
    if (found.rows.length > 0) holding.push(name);
  }
  // Compares the names of the tables, so that a failure says where something was left.
  expect(holding).toEqual([]);
});
