/*
 * These tests write presence as one person, read it back as another, and check what the database
 * lets through, hides, stores and announces. All of them share one database, opened before the
 * first test and closed after the last. Each test makes its own people and rooms, then mostly goes
 * from an upsert of presence to the per-room view of another member. People's own queries go
 * through `ask` and meet the access rules, while `db.query` looks at stored rows and moves times
 * behind their backs. Some of those direct statements touch whole tables, so the tests have to run
 * one after another.
 */
import { setTimeout as pause } from 'node:timers/promises';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { asCaller } from '../../local/database/caller';
import type { Database } from '../../local/database/database';
import { freshDatabase, people, refusalOf, room, type Person, type TestRoom } from './kit';

let db: Database;
// `void` makes the hook resolve to nothing, because Vitest treats a function returned from
// `beforeAll` as a cleanup.
beforeAll(async () => void (db = await freshDatabase()));
afterAll(() => db.close());

// What the phone sends: one upsert for all memberships, read back.
const beacon = (of: Person, members: (string | undefined)[], what: Record<string, unknown>) => {
  // The spread comes last, so a test can replace the capture time with one of its own, as the one
  // about endless times does.
  const row = { captured_at: new Date().toISOString(), ...what };
  // The keys go into the SQL text as column names, so they must be real columns of `beacons` and
  // never outside input. With `{ battery_pct: 19 }` the list is `captured_at,battery_pct`.
  const columns = Object.keys(row);
  // Every membership gets the same values; holding some back for a room is left to the database.
  // An undefined member vanishes in `JSON.stringify` and arrives as a null `member_id`.
  const rows = members.map((member) => ({ member_id: member, ...row }));
  // On conflict just the columns that were sent are overwritten, so a later beacon with a battery
  // level alone leaves the stored glow and place as they were. All rows travel in one statement,
  // so an error for one of them would lose them all.
  return of.ask(
    `insert into public.beacons (member_id, ${columns}) select member_id, ${columns} from json_populate_recordset(null::public.beacons, $1)
     on conflict (member_id) do update set ${columns.map((name) => `${name} = excluded.${name}`)} returning *`,
    [JSON.stringify(rows)],
  );
};
/**
 * Reads a room as the given person sees it, keyed by display name. Names must therefore differ
 * within a room, and somebody who isn't listed comes out as undefined.
 */
const ledger = async (of: Person, { id }: TestRoom) => {
  const rows = await of.ask<Record<string, unknown> & { display_name: string }>(
    'select * from constellation_ledger($1)',
    [id],
  );
  return Object.fromEntries(rows.map((row) => [row.display_name, row]));
};
/**
 * Builds the exact half of a beacon. Latitude and motion are what tests vary; the time is taken at
 * each call, so build it right before sending.
 */
const exact = (lat: number, motion: string) => ({
  exact_lat: lat,
  exact_lng: 13.4,
  exact_accuracy_m: 10,
  exact_motion: motion,
  exact_at: new Date().toISOString(),
});

it('stores in each room only what the person shares there', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const rooms = [
    await room(db, 'friends', [ann, ben]),
    await room(db, 'direct', [ann, ben]),
    await room(db, 'family', [ann, ben]),
  ];
  // One person has a separate membership id in every room, and presence is stored per membership.
  const members = rooms.map((each) => each.member[ann.id]);
  await ann.ask('update memberships set share_glow = false, battery_when_low = true where id = $1', [members[2]]);
  await beacon(ann, members, {
    glow: 'wired',
    activity: 'out',
    place_label: 'Harbour',
    place_kind: 'saved_place',
    geohash6: 'u33dc1',
    battery_pct: 20,
    ...exact(52.5, 'still'),
  });
  const seen = await Promise.all(rooms.map(async (each) => (await ledger(ben, each)).Ann));
  // The order is that of `rooms`. The same beacon comes out three ways: the friends room turns the
  // saved place into a neighbourhood, the direct room drops place and battery, and the family room
  // follows Ann's two switches.
  expect(seen).toMatchObject([
    {
      glow: 'wired',
      activity: 'out',
      place_label: 'Harbour',
      place_kind: 'neighbourhood',
      geohash6: 'u33dc1',
      battery_pct: 20,
    },
    { glow: 'wired', activity: 'out', place_label: null, geohash6: null, battery_pct: null },
    { glow: null, activity: 'out', place_label: 'Harbour', battery_pct: null },
  ]);
  // At 20 the family room showed no battery and at 19 it does, so "low" begins below 20.
  await beacon(ann, members, { battery_pct: 19 });
  expect((await ledger(ben, rooms[2] as TestRoom)).Ann).toMatchObject({ battery_pct: 19 });
  // Ann sent an exact place but never switched on `share_exact`, so there is none to read.
  expect(await ben.ask('select * from constellation_exact($1)', [rooms[0]?.id])).toEqual([]);
  // Members can't get round the ledger by reading the table: Ben sees no rows although Ann has
  // them in rooms he shares.
  expect(await ben.ask('select * from beacons')).toEqual([]);
});

it('starts a new room, and a layer switched on, from what the other rooms know', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const rooms = [
    await room(db, 'direct', [ann, ben]),
    await room(db, 'friends', [ann, ben]),
    await room(db, 'direct', [ann, cleo]),
  ];
  const members = rooms.map((each) => each.member[ann.id]);
  await beacon(ann, members, { glow: 'low', geohash6: 'u33dc1', battery_pct: 50 });
  // No beacon is sent to this room. Whatever the ledger shows must have been filled in when Ann
  // joined, with the cell coming from the friends room, as a direct one keeps none.
  const later = await room(db, 'family', [ben, ann]);
  expect((await ledger(ben, later)).Ann).toMatchObject({ glow: 'low', geohash6: 'u33dc1', battery_pct: 50 });
  await beacon(cleo, [rooms[2]?.member[cleo.id]], { geohash6: 'u33dc1' }); // of which a chat of two keeps nothing
  const first = await room(db, 'family', [ann, cleo]);
  expect((await ledger(ann, first)).Cleo).toMatchObject({ captured_at: null }); // or it would say that she shares nothing
  // Switching the layer off empties it for this room alone. The friends room still has the cell,
  // which is why switching it on again brings the cell back without a new beacon.
  await ann.ask('update memberships set share_place = false where id = $1', [later.member[ann.id]]);
  expect((await ledger(ben, later)).Ann).toMatchObject({ glow: 'low', geohash6: null });
  await ann.ask('update memberships set share_place = true where id = $1', [later.member[ann.id]]);
  expect((await ledger(ben, later)).Ann).toMatchObject({ geohash6: 'u33dc1' });
});

// Each pair holds the one choice made and the full set expected in the next room. The two settings
// not chosen must arrive at their defaults.
it.each([
  [{ keep_history: false }, { keep_history: false, blur_at_home: false, battery_when_low: false }],
  [{ blur_at_home: true }, { keep_history: true, blur_at_home: true, battery_when_low: false }],
  [{ battery_when_low: true }, { keep_history: true, blur_at_home: false, battery_when_low: true }],
])('brings into a new room what somebody chose for the others: %j', async (chosen, brought) => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  // This room keeps the defaults, so the new room has to pick up the choice that departs from them
  // and not simply copy the first room.
  await room(db, 'friends', [ann, ben]);
  const circle = await room(db, 'family', [ann, ben]);
  // A column name can't be a query parameter, so it goes into the text while the value stays a
  // parameter. The `[]` default is there for the type checker; each case has exactly one entry.
  const [[choice, value] = []] = Object.entries(chosen);
  await ann.ask(`update memberships set ${choice} = $1 where id = $2`, [value, circle.member[ann.id]]);
  const later = await room(db, 'friends', [ben, ann]);
  const choices = 'select keep_history, blur_at_home, battery_when_low from memberships where id = $1';
  expect(await ann.ask(choices, [later.member[ann.id]])).toEqual([brought]);
  // Ben chose nothing, so Ann's choice must not spill over to him.
  expect(await ben.ask(choices, [later.member[ben.id]])).toEqual([
    { keep_history: true, blur_at_home: false, battery_when_low: false },
  ]);
});

it('writes to the rooms that are left when somebody is out of one meanwhile', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const [left, kept] = [await room(db, 'friends', [ben, ann]), await room(db, 'friends', [ann, ben])];
  await ben.ask('select remove_member($1)', [left.member[ann.id]]);
  // The phone may not know yet that it lost a room, so it still names both memberships. The stale
  // one must not make the single upsert fail for the other.
  await beacon(ann, [left.member[ann.id], kept.member[ann.id]], { glow: 'wired' });
  expect((await ledger(ben, kept)).Ann).toMatchObject({ glow: 'wired' });
});

it('takes no presence for somebody else, and says so to nobody, whether or not they are dark', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const circle = await room(db, 'friends', [ann, ben]);
  await beacon(ann, [circle.member[ann.id]], { glow: 'low' });
  // `refusalOf` gives null when nothing was refused. Ben's write is dropped without an error, and
  // the last check shows that Ann's glow is still the old one.
  const write = () => refusalOf(beacon(ben, [circle.member[ann.id]], { glow: 'wired' }));
  const before = await write();
  await ann.ask(`select go_dark(now() + interval '1 hour', true, '{}')`);
  // Both answers must be equal, or Ben could tell from the difference that Ann is dark.
  expect([before, await write()]).toEqual([null, null]);
  // A dark person's glow reads as null, so she has to be back before the stored value can be
  // compared.
  await ann.ask('select relight()');
  expect((await ledger(ben, circle)).Ann).toMatchObject({ glow: 'low' });
});

it('tells nobody who is apart from somebody that their phone moved, was opened or went dark', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  await ann.ask('insert into blocks (blocker_id, blocked_id) values ($1, $2)', [ann.id, ben.id]);
  // Earlier tests and the setup above leave messages too; without this the counts below would
  // include them.
  await db.query('delete from realtime.messages');
  // From here come four changes, each expected to send one message to everyone who may know: a
  // beacon, going dark, coming back, and a switch.
  await beacon(ann, [circle.member[ann.id]], { glow: 'wired' });
  await ann.ask(`select go_dark(now() + interval '1 hour', true, '{}')`);
  await ann.ask('select relight()');
  await ann.ask('update memberships set share_glow = false where id = $1', [circle.member[ann.id]]);
  // Topics have the form `beacon:<room>@<person>`, so the part after the `@` is the recipient.
  const { rows } = await db.query<{ who: string }>(
    `select split_part(topic, '@', 2) as who, count(*)::int from realtime.messages where event = 'beacon_changed' group by 1`,
  );
  // Ann and Cleo get 4 each, and Ben, whom Ann blocked, must not appear even with a smaller count.
  // Both sides are sorted alike because the ids have no predictable order.
  expect(rows.toSorted((a, b) => a.who.localeCompare(b.who))).toEqual(
    [ann.id, cleo.id].toSorted((a, b) => a.localeCompare(b)).map((who) => ({ who, count: 4 })),
  );
});

it.each(['captured_at', 'expires_at', 'exact_at', 'exact_expires_at'])(
  'takes no endless time as %s',
  async (column) => {
    const [ann] = await people(db, 'Ann');
    const own = await room(db, 'friends', [ann]);
    await ann.ask('update memberships set share_exact = true');
    // The computed key comes after the spread and so wins over the valid `exact_at`. Postgres
    // accepts `-infinity` as a timestamp, so the type alone doesn't stop it; 23514 is the code of
    // a violated check constraint.
    const row = { ...exact(52.5, 'still'), [column]: '-infinity' };
    await expect(beacon(ann, [own.member[ann.id]], row)).rejects.toMatchObject({ code: '23514' });
  },
);

it('tells a room once of a change of presence or sharing, and of nothing that stays as it is', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const home = await room(db, 'friends', [ann, ben]);
  // Counts the messages one person gets from a change. The change is passed as a function so that
  // it starts after the first count; a promise would already be running.
  const told = async (change: () => Promise<unknown>, who = ben) => {
    const count = `select count(*)::int as n from realtime.messages where event = 'beacon_changed' and topic = $1`;
    const heard = async () => (await db.query<{ n: number }>(count, [`beacon:${home.id}@${who.id}`])).rows[0]?.n ?? 0;
    const before = await heard();
    await change();
    return (await heard()) - before;
  };
  const share = (glow: boolean) => ann.ask('update memberships set share_glow = $1', [glow]);
  expect(await told(() => share(false))).toBe(1); // there was no presence yet
  expect(await told(() => share(false))).toBe(0);
  await share(true);
  expect(await told(() => beacon(ann, [home.member[ann.id]], { glow: 'low' }))).toBe(1);
  // The capture time is newer but the glow is the same, and a newer time alone is not announced.
  expect(await told(() => beacon(ann, [home.member[ann.id]], { glow: 'low' }))).toBe(0);
  expect(await told(() => share(false))).toBe(1);

  const battery = (percent: number) => () => beacon(ann, [home.member[ann.id]], { battery_pct: percent });
  expect(await told(battery(80))).toBe(1);
  expect(await told(battery(79), ann)).toBe(0); // her phone has measured it
  await ann.ask('update memberships set battery_when_low = true');
  // With the switch on, neither 79 nor 60 is shown, so nothing changes for Ben. 19 makes the level
  // appear and 18 alters a visible one. The order matters, as each count builds on the level
  // before it.
  expect([await told(battery(60)), await told(battery(19)), await told(battery(18))]).toEqual([0, 1, 1]);
});

it('shows a dark person as dark and nothing else, until the end time', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const circle = await room(db, 'friends', [ann, ben]);
  const mine = [circle.member[ann.id]];
  await db.query('update memberships set share_exact = true where constellation_id = $1', [circle.id]);
  await beacon(ann, mine, { glow: 'low', geohash6: 'u33dc1', ...exact(52.5, 'still') });
  await beacon(ben, [circle.member[ben.id]], { geohash6: 'u33dc4' });
  expect((await ledger(ann, circle)).Ben?.distance_m).toBeGreaterThan(500);
  expect(await ben.ask('select * from constellation_exact($1)', [circle.id])).toMatchObject([
    { member_id: mine[0], lat: 52.5, motion: 'still' },
  ]);

  // The end must lie ahead, not too far ahead, and be given: a second ago, 49 hours and null are
  // refused alike.
  for (const until of [`now() - interval '1 second'`, `now() + interval '49 hours'`, 'null']) {
    expect(await refusalOf(ann.ask(`select go_dark(${until}, true, '{}')`))).toBe('bad_time');
  }
  // A refused attempt must not leave her half dark.
  expect(await ann.ask('select ends_at, lets_flares_through from my_dark()')).toEqual([
    { ends_at: null, lets_flares_through: false },
  ]);
  const dark = `select go_dark(now() + interval '2 hours', true, array[$1]::uuid[])`;
  await ann.ask(dark, [ben.id]);
  // Going dark while already dark has to work too; a refusal would reject here and fail the test.
  await ann.ask(dark, [ben.id]);
  expect(await ann.ask('select lets_flares_through, ends_at = my_dark_until() as same from my_dark()')).toEqual([
    { lets_flares_through: true, same: true },
  ]);
  expect((await ledger(ben, circle)).Ann).toMatchObject({
    glow: null,
    geohash6: null,
    distance_m: null,
    captured_at: null,
    dark_until: expect.any(String),
  });
  // It works both ways: while Ann is dark she gets no distance to Ben either.
  expect((await ledger(ann, circle)).Ben?.distance_m).toBeNull();
  expect(await refusalOf(beacon(ann, mine, { glow: 'steady' }))).toBe('dark_writes_nothing');
  const stored = 'select glow, exact_lat, exact_at from beacons where member_id = $1';
  // Going dark erases the exact place for good but keeps the rest of the row, which is merely
  // hidden and can return afterwards.
  expect((await db.query(stored, mine)).rows).toEqual([{ glow: 'low', exact_lat: null, exact_at: null }]);
  // Switches still act on stored rows during the dark, so the glow can't reappear once it ends.
  await ann.ask('update memberships set share_glow = false where user_id = $1', [ann.id]);
  expect((await db.query(stored, mine)).rows).toMatchObject([{ glow: null }]);

  // Moves the end into the past instead of calling `relight`, to show that reading alone respects
  // the end time and no cleanup has to run first.
  await db.query(`update private.pauses set ends_at = now() - interval '1 second' where user_id = $1`, [ann.id]);
  expect((await ledger(ben, circle)).Ann).toMatchObject({ geohash6: 'u33dc1', dark_until: null });
  await beacon(ann, mine, { activity: 'gym' });
  // The ended pause may still have its row, and going dark again must cope with it. After
  // `relight` a beacon is accepted at once.
  await ann.ask(dark, [ben.id]);
  await ann.ask('select relight()');
  await beacon(ann, mine, { activity: 'out' });
});

it('learns "Home" from three nights, hides its cell from others, and forgets both with the history', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const circle = await room(db, 'friends', [ann, ben]);
  const mine = circle.member[ann.id];
  await ann.ask('update memberships set blur_at_home = true where id = $1', [mine]);
  // `count` is how many days back the night lies, not how many nights are added; each call inserts
  // one.
  const night = (count: number) =>
    db.query(`insert into private.place_nights select $1, current_date - $2::int, 'u33dc1'`, [mine, count]);
  await beacon(ann, [mine], { place_label: 'Harbour', place_kind: 'neighbourhood', geohash6: 'u33dc1' });
  await db.query('delete from private.place_nights'); // this test may run at night
  await night(1);
  await night(2);
  // Two nights are not enough, so the label is still the one the phone sent.
  expect((await ledger(ben, circle)).Ann?.place_label).toBe('Harbour');
  await night(3);
  // Ways to the very cell would give it away to whoever measures from enough places.
  await beacon(ben, [circle.member[ben.id]], { geohash6: 'u33dc4' });
  // The expected distance runs from Ben's cell to the substitute cell `u33ds0`, not to Ann's real
  // `u33dc1`.
  const [{ metres } = { metres: 0 }] = (
    await db.query<{ metres: number }>(`select private.cell_metres('u33dc4', 'u33ds0') as metres`)
  ).rows;
  expect((await ledger(ben, circle)).Ann).toMatchObject({
    place_label: 'Home',
    place_kind: 'saved_place',
    geohash6: 'u33ds0',
    distance_m: metres,
  });
  // The blur is for others; Ann still sees her own cell.
  expect((await ledger(ann, circle)).Ann).toMatchObject({ place_label: 'Home', geohash6: 'u33dc1' });
  // Turning history off deletes the nights as well, and without them the label falls back to the
  // one that was sent.
  await ann.ask('update memberships set keep_history = false where id = $1', [mine]);
  expect((await ledger(ben, circle)).Ann?.place_label).toBe('Harbour');
  expect((await db.query('select from private.place_nights where member_id = $1', [mine])).rows).toEqual([]);
});

it('hides presence and exact places between two who are blocked, and from strangers', async () => {
  const [ann, ben, cleo, stranger] = await people(db, 'Ann', 'Ben', 'Cleo', 'Stray');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  await db.query('update memberships set share_exact = true where constellation_id = $1', [circle.id]);
  await beacon(ann, [circle.member[ann.id]], { glow: 'low', ...exact(52.5, 'still') });
  await beacon(ben, [circle.member[ben.id]], { glow: 'wired', ...exact(52.5, 'still') });
  // One row by one person is enough: the checks below expect silence in both directions, while
  // Cleo still sees both.
  await ben.ask('insert into blocks (blocker_id, blocked_id) values ($1, $2)', [ben.id, ann.id]);
  const silent = { glow: null, captured_at: null, distance_m: null, dark_until: null };
  const places = async (of: Person) =>
    (await of.ask<{ member_id: string }>('select member_id from constellation_exact($1)', [circle.id])).length;
  expect([(await ledger(ben, circle)).Ann, (await ledger(ann, circle)).Ben]).toMatchObject([silent, silent]);
  expect([(await ledger(cleo, circle)).Ann, (await ledger(cleo, circle)).Ben]).toMatchObject([
    { glow: 'low' },
    { glow: 'wired' },
  ]);
  // Ann and Ben are left with one place each, as the block takes away the other's. Cleo sent none
  // but sees both of theirs, and the stranger gets nothing.
  expect([await places(ann), await places(ben), await places(cleo), await places(stranger)]).toEqual([1, 1, 2, 0]);
  expect(await ledger(stranger, circle)).toEqual({});
  // Somebody blocked, somebody outside the room and the subject herself all get the same answer,
  // so it doesn't tell which reason applied.
  for (const person of [ben, stranger, ann]) {
    expect(await refusalOf(person.ask('select set_movement_watch($1, true)', [circle.member[ann.id]]))).toBe(
      'not_allowed',
    );
  }
});

it('tells watchers of a change of movement at most every five minutes', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const circle = await room(db, 'friends', [ann, ben]);
  const subject = circle.member[ann.id];
  const watch = () => ben.ask('select set_movement_watch($1, true) as watching', [subject]);
  // The switch is looked at when the watch is set, so Ann has to share her exact place first.
  expect(await refusalOf(watch())).toBe('not_sharing_exact');
  await ann.ask('update memberships set share_exact = true where id = $1', [subject]);
  expect(await watch()).toEqual([{ watching: true }]);
  const alerted = async () => {
    const { rows } = await db.query<{ alerted: boolean }>(
      'select alerted_at is not null as alerted from movement_watches where subject_member_id = $1',
      [subject],
    );
    // Clearing the time after reading lets the next move be judged by itself; otherwise the five
    // minutes would swallow it.
    await db.query('update movement_watches set alerted_at = null');
    return rows[0]?.alerted;
  };
  // The first motion has nothing to differ from, so it alerts nobody. Going from walking to
  // running doesn't either, and since the time was just cleared, that is not the five minutes at
  // work.
  const moves: [string, boolean][] = [
    ['still', false],
    ['walking', true],
    ['running', false],
    ['cycling', true],
  ];
  for (const [motion, told] of moves) {
    await beacon(ann, [subject], exact(52.5, motion));
    expect([motion, await alerted()]).toEqual([motion, told]);
  }
  const recent = await db.query<{ alerted_at: string }>(
    `update movement_watches set alerted_at = now() - interval '4 minutes' returning alerted_at`,
  );
  // Cycling to still would alert, but the last alert is four minutes old. The unchanged
  // `alerted_at` shows that none was sent.
  await beacon(ann, [subject], exact(52.5, 'still'));
  expect((await db.query('select alerted_at from movement_watches')).rows).toEqual(recent.rows);
  // The watched person can end the watch herself.
  await ann.ask('delete from movement_watches where watcher_id = $1', [ben.id]);
  expect(await ben.ask('select subject_member_id from movement_watches')).toEqual([]);
});

it('gives the two places of a journey to people who both share theirs', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const circle = await room(db, 'friends', [ann, ben]);
  const travel = () => ann.ask('select travel_points($1, $2) as points', [circle.id, circle.member[ben.id]]);
  await db.query('update memberships set share_exact = true where constellation_id = $1', [circle.id]);
  // Both have the switch on, yet neither has sent a place, and the switch alone doesn't count as
  // sharing. The caller's own side is checked first.
  expect(await refusalOf(travel())).toBe('you_are_not_sharing');
  await beacon(ann, [circle.member[ann.id]], exact(52.5, 'still'));
  expect(await refusalOf(travel())).toBe('they_are_not_sharing');
  await beacon(ben, [circle.member[ben.id]], exact(52.6, 'still'));
  expect(await travel()).toMatchObject([
    { points: { from: { lat: 52.5 }, to: { lat: 52.6 }, as_of: expect.any(String) } },
  ]);
  // Sets the counter to 20 to save making the calls; the next one is then refused.
  await db.query(`update private.rates set n = 20 where key = $1`, [`travel:${ann.id}`]);
  expect(await refusalOf(travel())).toBe('too_many');
});

it('tidies up what has ended', async () => {
  const [ann] = await people(db, 'Ann');
  const own = await room(db, 'friends', [ann]);
  await ann.ask('update memberships set share_exact = true');
  await beacon(ann, [own.member[ann.id]], exact(52.5, 'still'));
  await db.query(`update beacons set exact_expires_at = now() - interval '1 second'`);
  await db.query(`insert into private.pauses (user_id, ends_at) values ($1, now() - interval '1 second')`, [ann.id]);
  await db.query('select private.sweep_presence()');
  // The second run finds nothing left to remove and must pass as well.
  await db.query('select private.sweep_presence()');
  expect((await db.query('select exact_lat from beacons where exact_at is not null')).rows).toEqual([]);
  expect((await db.query('select from private.pauses where user_id = $1', [ann.id])).rows).toEqual([]);
});

it('lets the first sign of somebody going dark stop what is on its way', async () => {
  // An early return counts as a pass, so on other kinds of database this proves nothing.
  if (db.kind !== 'server') return; // takes two connections
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const circle = await room(db, 'friends', [ann, ben]);
  await ann.ask('update memberships set share_exact = true');
  let late: Promise<string | null> = Promise.resolve(null);
  await asCaller(db, { role: 'authenticated', claims: { sub: ann.id } }, async (tx) => {
    await tx.query(`select go_dark(now() + interval '1 hour', true, '{}')`);
    // Not awaited here: the write may have to wait for the open transaction, which in turn ends
    // only when this callback does, and both would hang.
    late = refusalOf(beacon(ann, [circle.member[ann.id]], exact(52.5, 'still')));
    // Gives the write time to reach the database while going dark is still uncommitted.
    await pause(100);
  });
  expect(await late).toBe('dark_writes_nothing');
});

it("never lets one person's phones and switches block each other", async () => {
  if (db.kind !== 'server') return;
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const members: (string | undefined)[] = [];
  for (let n = 0; n < 6; n++) members.push((await room(db, 'friends', [ann, ben])).member[ann.id]);
  await beacon(ann, members, { glow: 'low' });
  // Starts 120 calls at once. Every other beacon lists the rooms backwards, because rows locked in
  // opposite orders are what makes a deadlock. Levels run from 20 to 59, so each beacon carries a
  // different one.
  const writes = Array.from({ length: 40 }, (_, n) => [
    beacon(ann, n % 2 ? members : members.toReversed(), { battery_pct: 20 + n }),
    ann.ask('update memberships set share_exact = $1 where user_id = $2', [n % 2 === 0, ann.id]),
    ann.ask(`select go_dark(now() + interval '1 hour', true, '{}'), relight()`),
  ]);
  // Dropping the nulls leaves the refusals themselves, so a failure shows what they were.
  expect((await Promise.all(writes.flat().map(refusalOf))).filter(Boolean)).toEqual([]);
});

it('keeps the time of a place when only a feeling is told, in a room that had none too', async () => {
  const [ann] = await people(db, 'Ann');
  const [first, second] = [await room(db, 'friends', [ann]), await room(db, 'family', [ann])];
  // Unlike `beacon`, this sends no capture time, so the time that comes back is the database's
  // choice.
  const feel = (member?: string) =>
    ann.ask(
      `insert into beacons (member_id, glow) values ($1, 'low') on conflict (member_id) do update set glow = 'low'
       returning captured_at < now() - interval '1 hour' as is_old`,
      [member],
    );
  await db.query('delete from beacons');
  expect(await feel(first.member[ann.id])).toEqual([{ is_old: false }]);
  await db.query(`update beacons set captured_at = now() - interval '2 hours'`);
  // The first room has a row and keeps its two-hour-old time. The second has none, so its new row
  // must take the old time from the first and not start at now.
  expect([await feel(first.member[ann.id]), await feel(second.member[ann.id])]).toEqual([
    [{ is_old: true }],
    [{ is_old: true }],
  ]);
});
