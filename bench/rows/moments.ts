/*
 * Times how long one person's reading of moments takes in a large database and in a small one.
 * Both are filled by the same code, and that person has the same ten circles in each, so only what
 * belongs to others differs. The two reads go by turns, and both databases stay open until the
 * last of them.
 */
import { asCaller, type Caller } from '../../local/database/caller';
import type { Database } from '../../local/database/database';
import { freshDatabase } from '../../local/database/fresh';
import type { Measure } from '../run';
import { byTurns, lengthOf } from '../timing';

/** Whatever others show, the moments of one's own people must be there at once. */
export const measure: Measure = async (add) => {
  const [full, small] = [await filled(10_000), await filled(10)];
  // Neither query names a person or a circle. Which rows come back depends on the caller they run
  // as.
  const readIn = ({ db, me }: typeof full) =>
    asCaller(db, me, async (tx) => {
      await tx.query('select * from public.sparks order by created_at desc');
      await tx.query('select spark_id from public.spark_views');
    });
  const [ours, theirs] = await byTurns(200, [() => lengthOf(() => readIn(full)), () => lengthOf(() => readIn(small))]);
  add({ name: 'Reading the moments one may see among 100,000', ours, against: 'among 100', theirs, unit: 'ms' });
  await Promise.all([full.db.close(), small.db.close()]);
};

/** Circles of four with ten moments each, all seen by everybody there. Whoever asks is in the first ten circles. */
async function filled(rooms: number): Promise<{ db: Database; me: Caller }> {
  const db = await freshDatabase();
  // Ids are hashes of a name and a number, so later inserts can work them out without a lookup.
  // Member 2 of room 11 is person (11 - 1) * 4 + 2 = 42, but member 1 of rooms 1 to 10 is person 1
  // each time. That gives person 1 ten circles with 100 moments at either size. Moment n is by
  // member 1 + n % 4, so n = 4 and n = 8 are person 1's own and have no recipient row for them.
  // The oldest, n = 10, still has 14 hours to run. The role must go back to origin before anything
  // is timed.
  await db.exec(`
    set session_replication_role = replica; -- no triggers
    insert into auth.users (id) select md5('person ' || p)::uuid from generate_series(1, ${rooms * 4}) p;
    insert into public.profiles (id, display_name) select id, 'Somebody' from auth.users;
    insert into public.constellations (id, name, kind, share_place, share_glow, share_activity, share_battery)
      select md5('room ' || r)::uuid, 'Evening', 'friends', true, true, true, true from generate_series(1, ${rooms}) r;
    insert into public.memberships (id, constellation_id, user_id, room_kind, is_admin, share_place, share_glow, share_activity, share_battery, share_photo)
      select md5(r || ' ' || m)::uuid, md5('room ' || r)::uuid,
        md5('person ' || case when m = 1 and r <= 10 then 1 else (r - 1) * 4 + m end)::uuid, 'friends', m = 1, true, true, true, true, true
      from generate_series(1, ${rooms}) r, generate_series(1, 4) m;
    insert into public.sparks (id, constellation_id, author_member, kind, body, created_at, expires_at)
      select md5(r || ' moment ' || n)::uuid, md5('room ' || r)::uuid, md5(r || ' ' || 1 + n % 4)::uuid, 'text', 'The lake was warm tonight',
        now() - n * interval '1 hour', now() + (24 - n) * interval '1 hour' from generate_series(1, ${rooms}) r, generate_series(1, 10) n;
    insert into private.spark_recipients (spark_id, member_id)
      select s.id, m.id from public.sparks s join public.memberships m using (constellation_id) where m.id <> s.author_member;
    insert into public.spark_views (spark_id, user_id)
      select r.spark_id, m.user_id from private.spark_recipients r join public.memberships m on m.id = r.member_id;
    set session_replication_role = origin;
    analyze`);
  // The database works the id out itself, so the claim holds the same person as the rows above.
  const { rows } = await db.query<{ id: string }>(`select md5('person 1')::uuid as id`);
  return { db, me: { role: 'authenticated', claims: { role: 'authenticated', sub: rows[0]?.id } } };
}
