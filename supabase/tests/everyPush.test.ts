/*
 * Makes things happen among Ann, Ben and Cleo and counts the rows this leaves for each of them in
 * private.push_outbox. For each kind of room worldWith makes new people, an entry of HAPPENINGS
 * carries out one event, and pushesTo counts by person, so rows from earlier cases do not mix in.
 * The table of expected counts is in the order Ann, Ben, Cleo. The last test repeats reactions and
 * thoughts to see where the notifications stop.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Database } from '../../local/database/database';
import { freshDatabase, people, room, type Person, type TestRoom } from './kit';

let db: Database;
beforeAll(async () => void (db = await freshDatabase()));
afterAll(() => db.close());

/** Three people who share a circle besides the room in which something happens; in a pair Cleo is not in it. */
type World = { ann: Person; ben: Person; cleo: Person; here: TestRoom; there: TestRoom };
type Kind = 'direct' | 'couple' | 'friends';

async function worldWith(kind: Kind): Promise<World> {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const here = await room(db, kind, kind === 'friends' ? [ann, ben, cleo] : [ann, ben]);
  const there = await room(db, 'family', [ann, ben, cleo]);
  // Ann shares in both rooms, because beacon writes her battery and position to both.
  await db.query('update memberships set share_exact = true, share_battery = true where user_id = $1', [ann.id]);
  return { ann, ben, cleo, here, there };
}

/** How many notifications each of the three has got. */
async function pushesTo({ ann, ben, cleo }: World): Promise<number[]> {
  const ids = [ann.id, ben.id, cleo.id];
  const { rows } = await db.query<{ user_id: string }>(
    'select user_id from private.push_outbox where user_id = any ($1)',
    [ids],
  );
  // Mapping over the ids keeps the order fixed and gives 0 to a person without any row.
  return ids.map((id) => rows.filter(({ user_id }) => user_id === id).length);
}

/**
 * Messages, check-ins, calls and Watch are announced by this call after the fact. A reaction, an
 * answer, a beacon or a plan needs none: the database queues the notification when the row or
 * function is used.
 */
const wake = (by: Person, body: object) => by.ask('select wake($1)', [JSON.stringify(body)]);
const say = async (by: Person, { id, member }: TestRoom) =>
  (
    await by.ask<{ id: string }>(
      `insert into messages (constellation_id, sender_member_id, body) values ($1, $2, 'Hello') returning id`,
      [id, member[by.id]],
    )
  )[0]?.id;
const ask = async (by: Person, to: Person, { id, member }: TestRoom) => {
  const [sent] = await by.ask<{ id: string }>(`select send_flare($1, $2, 'home_safe', 'Home safe?') as id`, [
    id,
    member[to.id],
  ]);
  return sent?.id;
};
/** A phone writes to all its rooms at once. */
const beacon = async ({ ann, here, there }: World, what: Record<string, unknown>) => {
  const rows = [here, there].map(({ member }) => ({ member_id: member[ann.id], captured_at: new Date(), ...what }));
  // Both rows have the same keys, so the first one gives the columns for both. The conflict clause
  // turns later beacons into updates of the same member's row.
  const columns = Object.keys(rows[0] ?? {});
  await ann.ask(
    `insert into beacons (${columns}) select ${columns} from json_populate_recordset(null::beacons, $1)
     on conflict (member_id) do update set ${columns.map((name) => `${name} = excluded.${name}`)}`,
    [JSON.stringify(rows)],
  );
};
/**
 * The place stays the same between calls, so the motion is what differs from one to the next.
 */
const move = (world: World, motion: string) =>
  beacon(world, { exact_lat: 52.5, exact_lng: 13.4, exact_motion: motion, exact_at: new Date() });
const plan = async (by: Person, { id }: TestRoom) => {
  const [made] = await by.ask<{ id: string }>(
    `insert into scheduled_calls (constellation_id, created_by, starts_at, kind)
     values ($1, $2, now() + interval '1 hour', 'audio') returning id`,
    [id, by.id],
  );
  return made?.id;
};

const HAPPENINGS = {
  async message({ ann, here }) {
    await say(ann, here);
    await wake(ann, { kind: 'message', roomId: here.id });
  },
  async reaction({ ann, ben, here }) {
    await ann.ask('select set_reaction($1, $2)', [await say(ben, here), '❤️']);
  },
  async 'check-in'({ ann, ben, here }) {
    await ask(ann, ben, here);
    await wake(ann, { kind: 'flare', roomId: here.id, to: [ben.id] });
  },
  async 'answered check-in'({ ann, ben, here }) {
    await ann.ask(`update flares set answer = 'Home now' where id = $1`, [await ask(ben, ann, here)]);
  },
  async call({ ann, ben, here }) {
    // The ids are sorted so that the key is the same whichever of the two calls.
    const callKey = `dm:${[ann.id, ben.id].toSorted().join(':')}`;
    const ring = { ringId: randomUUID(), callKey, mode: 'direct', media: 'audio' };
    await wake(ann, { kind: 'call', roomId: here.id, to: [ben.id], ...ring });
  },
  async 'waiting in Watch'({ ann, here }) {
    await wake(ann, { kind: 'watch', roomId: here.id });
  },
  async 'low battery'(world) {
    // Three falling reports, each written to two rooms, must still make one notification for Ben.
    // Cleo gets one even when the first room is a pair, through the family room.
    await beacon(world, { battery_pct: 11 });
    await beacon(world, { battery_pct: 10 });
    await beacon(world, { battery_pct: 9 });
  },
  async movement(world) {
    await move(world, 'still');
    // Ben starts watching after the first beacon, so the change from still to walking is what he
    // hears of. Cleo does not watch and gets nothing, even in the circle.
    await world.ben.ask('select set_movement_watch($1, true)', [world.here.member[world.ann.id]]);
    await move(world, 'walking');
  },
  async 'proposed plan'({ ann, here }) {
    await plan(ann, here);
  },
  async 'answered plan'({ ann, ben, here }) {
    const id = await plan(ben, here);
    // Ben's proposal has already notified Ann in a pair; clearing it leaves just what her answer
    // causes.
    await db.query('delete from private.push_outbox where from_user = $1', [ben.id]);
    await ann.ask(`select answer_call_plan($1, 'accept')`, [id]);
  },
  async 'cancelled plan'({ ann, here }) {
    const id = await plan(ann, here);
    // Otherwise Ben would count two in a pair, one for the proposal and one for the cancelling.
    await db.query('delete from private.push_outbox where from_user = $1', [ann.id]);
    await ann.ask('select cancel_call_plan($1)', [id]);
  },
  async 'starting plan'({ ann, here }) {
    const id = await plan(ann, here);
    await db.query('delete from private.push_outbox where from_user = $1', [ann.id]);
    await db.query(`update scheduled_calls set status = 'accepted', starts_at = now() where id = $1`, [id]);
    // The second sweep finds the plan already announced and must add nothing.
    await db.exec('select private.sweep_plans(); select private.sweep_plans()');
  },
} satisfies Record<string, (world: World) => Promise<void>>;

// Ann, Ben and Cleo, when Ann does it in a direct room, in a couple's and in a circle of the three.
it.each<[keyof typeof HAPPENINGS, number[], number[], number[]]>([
  ['message', [0, 1, 0], [0, 1, 0], [0, 1, 1]],
  ['reaction', [0, 1, 0], [0, 1, 0], [0, 1, 0]],
  ['check-in', [0, 1, 0], [0, 1, 0], [0, 1, 0]],
  ['answered check-in', [0, 1, 0], [0, 1, 0], [0, 1, 0]],
  ['call', [0, 1, 0], [0, 1, 0], [0, 1, 0]],
  ['waiting in Watch', [0, 1, 0], [0, 1, 0], [0, 1, 1]],
  ['low battery', [0, 1, 1], [0, 1, 1], [0, 1, 1]],
  ['movement', [0, 1, 0], [0, 1, 0], [0, 1, 0]],
  ['proposed plan', [0, 1, 0], [0, 1, 0], [0, 0, 0]],
  ['answered plan', [0, 1, 0], [0, 1, 0], [0, 0, 0]],
  ['cancelled plan', [0, 1, 0], [0, 1, 0], [0, 0, 0]],
  ['starting plan', [1, 1, 0], [1, 1, 0], [1, 1, 1]],
])('tells of a %s whom it concerns, once', async (happening, direct, couple, circle) => {
  const told = [];
  for (const kind of ['direct', 'couple', 'friends'] as const) {
    const world = await worldWith(kind);
    await HAPPENINGS[happening](world);
    told.push(await pushesTo(world));
  }
  expect(told).toEqual([direct, couple, circle]);
});

it('lets nobody fill a phone with reactions and thoughts', async () => {
  const world = await worldWith('direct');
  const { ann, ben, here } = world;
  const message = await say(ben, here);
  // Switching between two reactions on one message notifies Ben once, not thirty times.
  for (let count = 0; count < 30; count++) {
    await ann.ask('select set_reaction($1, $2)', [message, count % 2 ? '❤️' : '👍']);
  }
  expect(await pushesTo(world)).toEqual([0, 1, 0]);
  // Thirty different messages now, and the total stops at 10, with the one from before included.
  for (let count = 0; count < 30; count++) await ann.ask('select set_reaction($1, $2)', [await say(ben, here), '❤️']);
  expect(await pushesTo(world)).toEqual([0, 10, 0]);

  await db.query('delete from private.push_outbox');
  // Puts Ben in quiet hours now, from an hour ago to an hour ahead in minutes of the UTC day.
  // Adding 1380 modulo 1440 takes off 60 without going below zero: at minute 30 the window runs
  // from 1410 to 90, across midnight.
  await ben.ask(`insert into notification_prefs (user_id, quiet_on, quiet_start, quiet_end, quiet_days, quiet_flares)
    select '${ben.id}', true, (m + 1380) % 1440, (m + 60) % 1440, '{1,2,3,4,5,6,7}', false
    from (select (extract(epoch from (now() at time zone 'UTC')::time) / 60)::int as m) t`);
  await ben.ask(`select register_push_token('a phone')`);
  // Twelve thoughts, each with its own wake, leave a single notification.
  for (let count = 0; count < 12; count++) {
    await ann.ask(`select send_flare($1, $2, 'thinking_of_you', 'Thinking of you')`, [here.id, here.member[ben.id]]);
    await wake(ann, { kind: 'flare', roomId: here.id, to: [ben.id] });
  }
  expect(await pushesTo(world)).toEqual([0, 1, 0]);
});
