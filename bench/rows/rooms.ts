/*
 * Times the common requests of an open app as one person, in a database of 10,000 rooms and in one
 * of 100. That person has sixteen rooms in both, and the room asked about holds a hundred messages
 * in both, so a difference comes from the data of others. The SQL is put together from the same
 * hashed ids that the filling uses, which is why the two must change together. Both databases are
 * filled first and serve all the requests before they are closed.
 */
import { asCaller, type Caller } from '../../local/database/caller';
import type { Database } from '../../local/database/database';
import { freshDatabase } from '../../local/database/fresh';
import type { Measure } from '../run';
import { byTurns, lengthOf } from '../timing';

/**
 * These are pieces of SQL and not values: they are pasted into the requests, and the database
 * works them out.
 */
const ME = `md5('person 1')::uuid`;
const ROOM = `md5('room 1')::uuid`;
/**
 * Person 1 is member 0 of room 1, so this finds exactly one row.
 */
const MEMBER = `(select id from public.memberships where constellation_id = ${ROOM} and user_id = ${ME})`;

/** What an open app asks for most, as the phone asks it. */
const REQUESTS = {
  'A thread page': `select id, kind, body, sender_user_id, reply_to, created_at, deleted_at, expires_at from public.messages
    where constellation_id = ${ROOM} order by created_at desc, id desc limit 100`,
  'The unread counts': 'select * from public.my_unread_rooms()',
  'A ledger': `select * from public.constellation_ledger(${ROOM})`,
  'The invitations': 'select * from public.my_invitations()',
  'The requests to join': 'select * from public.join_requests_to_me()',
  'A relayed signal': `select public.relay_signal('typing:' || ${ROOM}, 'typing', '{"kind": "typing"}')`,
  'A message insert': `insert into public.messages (constellation_id, sender_member_id, body) values (${ROOM}, ${MEMBER}, 'On my way')
    returning id, created_at`,
};

/** What people wait for must not take longer because many others use the same backend. */
export const measure: Measure = async (add) => {
  const [full, small] = [await filled(10_000), await filled(100)];
  for (const [name, sql] of Object.entries(REQUESTS)) {
    const ask = ({ db, me }: typeof full) => asCaller(db, me, (tx) => tx.query(sql));
    // Large and small alternate, so whatever else slows the machine meanwhile falls on both.
    const [ours, theirs] = await byTurns(200, [() => lengthOf(() => ask(full)), () => lengthOf(() => ask(small))]);
    add({
      name: `${name} among a million messages in 10,000 rooms`,
      ours,
      against: 'ten thousand in 100',
      theirs,
      unit: 'ms',
    });
  }
  await Promise.all([full.db.close(), small.db.close()]);
};

/**
 * Circles of four with a hundred messages each, everybody in sixteen of them, with an invitation and a request to answer.
 * What is written lies in the order of its time.
 */
async function filled(rooms: number): Promise<{ db: Database; me: Caller }> {
  const db = await freshDatabase();
  // A quarter as many people as rooms, with four places in each room, makes sixteen rooms a
  // person. With 100 rooms that is 25 people. The member formula below needs at least 22 of them,
  // or somebody would be in the same room twice.
  const people = rooms / 4;
  // Member m of room r is person 1 + (r - 1 + m * 7) % people, so room 1 holds persons 1, 8, 15
  // and 22. Person p runs room p, is asked by person p + 1 to join it, and invites that person
  // too; the last one wraps round to person 1, who so has one of each to answer. Message n is 26 -
  // n to 27 - n hours old, and with the read mark at 5 hours those from n = 22 on are unread: four
  // from each member. Postgres skips indexes that aren't ready, so the reindex must come before
  // any reading.
  await db.exec(`
    set session_replication_role = replica; -- no triggers
    set maintenance_work_mem = '256MB';
    insert into auth.users (id) select md5('person ' || p)::uuid from generate_series(1, ${people}) p;
    insert into public.profiles (id, display_name) select md5('person ' || p)::uuid, 'Person ' || p from generate_series(1, ${people}) p;
    insert into public.constellations (id, name, kind, share_place, share_glow, share_activity, share_battery)
      select md5('room ' || r)::uuid, 'Evening', 'friends', true, true, true, true from generate_series(1, ${rooms}) r;
    insert into public.memberships (id, constellation_id, user_id, room_kind, is_admin, joined_at, share_place, share_glow, share_activity, share_battery, share_photo)
      select md5(r || ' ' || m)::uuid, md5('room ' || r)::uuid, md5('person ' || 1 + (r - 1 + m * 7) % ${people})::uuid, 'friends',
        m = 0, now() - interval '1 year', true, true, true, true, true from generate_series(1, ${rooms}) r, generate_series(0, 3) m;
    insert into private.join_requests (constellation_id, user_id, code, name, place, glow, activity, battery, expires_at)
      select md5('room ' || p)::uuid, md5('person ' || 1 + p % ${people})::uuid, 'ABC234', 'Evening', true, true, true, true,
        now() + interval '7 days' from generate_series(1, ${people}) p;
    insert into private.invitations (constellation_id, from_user, to_user, expires_at)
      select md5('room ' || p)::uuid, md5('person ' || p)::uuid, md5('person ' || 1 + p % ${people})::uuid,
        now() + interval '7 days' from generate_series(1, ${people}) p;
    insert into public.beacons (member_id, captured_at, glow, place_label, geohash6, battery_pct)
      select id, now(), 'steady', 'Harbour', 'u33dc1', 80 from public.memberships;
    insert into private.receipts (member_id, read_at, read_id) select id, now() - interval '5 hours', id from public.memberships;
    update pg_index set indisready = false where indrelid = 'public.messages'::regclass; -- built once, at the end
    insert into public.messages (id, constellation_id, sender_member_id, sender_user_id, body, created_at)
      select md5(id || ' ' || n)::uuid, constellation_id, id, user_id, 'Home by seven, shall I bring something?',
        now() - (26 - n + random()) * interval '1 hour' from generate_series(1, 25) n, public.memberships;
    update pg_index set indisready = true where indrelid = 'public.messages'::regclass;
    reindex table public.messages;
    set session_replication_role = origin;
    analyze`);
  const { rows } = await db.query<{ id: string }>(`select ${ME} as id`);
  // The claim names person 1, the one whom the pasted ids in the requests speak of.
  return { db, me: { role: 'authenticated', claims: { role: 'authenticated', sub: rows[0]?.id } } };
}
