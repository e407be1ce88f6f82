/*
 * Fills a fresh database with rooms, messages, games and plans marked by the word Lanterns, then
 * tries what an outsider and a signed-out phone can get at. The lists of procedures, tables and
 * writes come from the PostgreSQL catalog, so the calls are built at run time and valueOf picks
 * their arguments. Order matters: the data goes in first, then the broadcasts are searched, then
 * come the bare writes, and only then is the fingerprint taken with which each procedure call is
 * compared. The tables are read after that, which also covers what the calls left the stranger
 * able to see.
 */
import { randomUUID } from 'node:crypto';
import { expect, it } from 'vitest';
import { asCaller } from '../../local/database/caller';
import { as, freshDatabase, people, room } from './kit';

/**
 * The arguments are null for a procedure that takes none, because json_agg over no rows gives null
 * and not an empty list.
 */
type Procedure = { name: string; arguments: { name: string; type: string }[] | null };

// Every procedure and table of the API, so that a new one is tried by itself.
const PROCEDURES = `
  select p.proname as name, (select json_agg(json_build_object('name', n, 'type', format_type(t, null)) order by i)
      from unnest(p.proargnames[:p.pronargs], p.proargtypes::oid[]) with ordinality a (n, t, i)) as arguments
  from pg_proc p where p.pronamespace = 'public'::regnamespace and p.prokind = 'f' and p.proname <> 'check_request' and has_function_privilege('authenticated', p.oid, 'execute')
  order by 1`;
/**
 * Names just the columns that a signed-in caller may read, since a single column without that
 * right would make the whole select fail.
 */
const TABLES = `
  select c.relname as name, string_agg(quote_ident(a.attname), ', ') as columns from pg_class c join pg_attribute a on a.attrelid = c.oid and a.attnum > 0
  where c.relnamespace = 'public'::regnamespace and c.relkind = 'r' and not a.attisdropped and has_column_privilege('authenticated', c.oid, a.attnum, 'select')
  group by 1`;
/**
 * No statement has a where clause, so the row policies alone decide which rows it reaches. An
 * update sets each column to itself, which keeps the values while still counting as a write.
 * Generated columns are left out because PostgreSQL refuses to assign them.
 */
const WRITES = `
  select 'delete from ' || c.relname as statement from pg_class c where c.relnamespace = 'public'::regnamespace and has_table_privilege('authenticated', c.oid, 'delete')
  union all select 'update ' || c.relname || ' set ' || string_agg(format('%1$I = %1$I', a.attname), ', ') from pg_class c join pg_attribute a on a.attrelid = c.oid and a.attnum > 0
  where c.relnamespace = 'public'::regnamespace and c.relkind = 'r' and not a.attisdropped and a.attgenerated = '' and has_column_privilege('authenticated', c.oid, a.attnum, 'update')
  group by c.relname`;
// What must stay as it is, whatever a stranger calls: every table of the API, and what the server keeps for itself.
const HELD = ['pauses', 'connections', 'invitations', 'game_voice', 'game_marks'];
/**
 * Gives the text of another query, a union with one select per table that turns whole rows into
 * text. A table in the private schema takes part only if it is named in $1.
 */
const STATE = `
  select string_agg(format('select x::text as t from %s x', c.oid::regclass), ' union all ') as rows
  from pg_class c where c.relkind = 'r' and (c.relnamespace = 'public'::regnamespace
    or c.relnamespace = 'private'::regnamespace and c.relname = any ($1))`;

it('tells a stranger nothing and lets one change nothing, and feeds tell nothing to a phone that was signed out', async () => {
  const db = await freshDatabase();
  const [ann, ben, cleo, stranger] = await people(db, 'Annabel', 'Benedict', 'Cleopatra', 'Stray');
  const circle = await room(db, 'friends', [ann, ben]);
  await db.query(`update constellations set name = 'Lanterns'`);
  const one = async (sql: string, values: unknown[] = []) => Object.values((await ann.ask(sql, values))[0] ?? {})[0];
  const mine = circle.member[ann.id];
  const message = await one(
    `insert into messages (constellation_id, sender_member_id, body) values ($1, $2, 'Lanterns tonight') returning id`,
    [circle.id, mine],
  );
  const to = [circle.member[ben.id]];
  // Real ids under the names that procedures give their arguments, so that a call aims at rows
  // that exist and isn't turned away merely for an unknown id.
  const known: Record<string, unknown> = {
    p_constellation: circle.id,
    p_room: circle.id,
    p_circle: circle.id,
    p_game: await one(`select start_circle_game($1, 'dice')`, [circle.id]),
    p_member: mine,
    p_user: ann.id,
    p_to: ann.id,
    p_message: message,
    p_to_member: to[0],
    p_spark: await one(`select post_spark($1, 'Lanterns lit', $2::uuid[])`, [circle.id, to]),
    p_plan: await one(
      `insert into scheduled_calls (constellation_id, created_by, starts_at, kind) values ($1, $2, now() + interval '1 hour', 'audio') returning id`,
      [circle.id, ann.id],
    ),
    p_invitation: await one('select add_member($1, $2)', [(await room(db, 'family', [ann, cleo])).id, ben.id]),
    p_conn: await one(`select request_connection_member($1)`, [ben.id]).then(() =>
      one('select connection_id from my_connections()'),
    ),
    p_ring_id: 'ring',
    p_topic: `typing:${circle.id}`,
    p_event: 'typing',
  };
  known.p_id = known.p_spark;
  const us = await room(db, 'couple', [ann, ben]);
  // Only the columns named in the row are inserted, so the others get their defaults rather than
  // the nulls that json_populate_record fills in. The table must have a column named id for the
  // returning clause.
  const add = (table: string, row: Record<string, unknown>) =>
    one(
      `insert into ${table} (${Object.keys(row)}) select ${Object.keys(row)} from json_populate_record(null::${table}, $1) returning id`,
      [JSON.stringify(row)],
    );
  const round = `truths:${ann.id}:m8k2`;
  const said = { lines: ['Lanterns'], lie: 0 };
  const inRoom = { constellation_id: us.id, title: 'Lanterns' };
  await add('couple_answers', {
    constellation_id: us.id,
    user_id: ann.id,
    round,
    deck: 'truths',
    prompt: 'truths',
    answer: said,
  });
  await add('couple_memories', { ...inRoom, author: ann.id, kind: 'note', happened_on: '2026-01-02' });
  const film = { constellation_id: us.id, source: 'page', url: 'https://films.example/Lanterns', position_s: 1 };
  const seen = { ...film, user_id: ann.id, item_key: film.url, together: true, finished: false };
  await ann.ask(
    `insert into watch_sessions (constellation_id, source, url, position_s, paused)
    select constellation_id, source, url, position_s, true from json_populate_record(null::watch_sessions, $1)`,
    [JSON.stringify(film)],
  );
  await add('watch_history', seen);
  // The key is 8 + 35 + 1 = 44 characters long. The stranger later publishes one of the same
  // length with the marker replaced, or else the search would find the stranger's own text.
  const key = { p_device: randomUUID(), p_key: `Lanterns${'A'.repeat(35)}=` };
  await ann.ask('select publish_secret_key($1, $2)', Object.values(key));
  await add('secret_messages', { constellation_id: us.id, envelope: 'Lanterns' });
  await ben.ask(`select set_reaction($1, '❤️')`, [message]);
  await ann.ask(`select roll_dice($1, 'talk'), start_game($1, 'connect4')`, [us.id]);
  await ann.ask(`insert into couple_settings (constellation_id, accent, updated_by) values ($1, 'sage', $2)`, [
    us.id,
    ann.id,
  ]);
  const inCircle = { constellation_id: circle.id, title: 'Lanterns' };
  const goal = await add('goals', { ...inCircle, created_by: ann.id, kind: 'streak' });
  await add('goal_contributions', { goal_id: goal, user_id: ann.id, amount: 1, note: 'Lanterns' });
  const list = await add('lists', { ...inCircle, created_by: ann.id });
  await add('list_items', { list_id: list, added_by: ann.id, body: 'Lanterns' });
  const event = randomUUID();
  await ann.ask(`select create_event($1, $2, 'Lanterns', '2999-01-01', 'Lanterns quay')`, [event, circle.id]);
  await ann.ask(`insert into event_replies values ($1, $2, 'coming')`, [event, ann.id]);
  // where an argument's name means something else elsewhere
  const knownTo: Record<string, Record<string, unknown>> = {
    create_constellation: { p_id: randomUUID() },
    create_event: { p_id: event },
    couple_waiting: { p_constellation: us.id },
    couple_round_lines: { p_constellation: us.id, p_round: round },
    couple_days_together: { p_couple: us.id },
    set_plan_done: { p_plan: await add('couple_plans', { ...inRoom, added_by: ann.id, kind: 'eat' }) },
    set_relationship_status: { p_room: us.id, p_status: 'married' },
    set_couple_date: { p_room: us.id, p_kind: 'together' },
    publish_secret_key: { ...key, p_key: key.p_key.replace('Lanterns', 'AAAAAAAA') },
    remove_couple_date: { p_id: await one(`select set_couple_date($1, 'other', 1, 2, null, 'Lanterns')`, [us.id]) },
  };
  await ann.ask(`select send_flare($1, $2, 'home_safe', 'Home, Annabel?'), set_my_birthday(1, 2, 1990)`, [
    circle.id,
    to[0],
  ]);
  await ann.ask(`insert into beacons (member_id, captured_at, place_label) values ($1, now(), 'Lanterns quay')`, [
    mine,
  ]);

  // An open channel stays open for a while after its phone was signed out, so nothing of all that travels by broadcast.
  const { rows: broadcast } = await db.query<{ all: string }>(`select count(*) as all from realtime.messages`);
  // Without this an empty table would pass the search that follows.
  expect(Number(broadcast[0]?.all)).toBeGreaterThan(10);
  expect((await db.query(`select topic from realtime.messages where payload::text ~ 'Lanterns'`)).rows).toEqual([]);

  // Chooses an argument by the most specific rule first: what knownTo says for this procedure,
  // then the value known by the argument's name, then one that fits the type. So p_id is Ann's
  // event for create_event but the spark where nothing else is said, and an unknown integer
  // becomes 1.
  const valueOf =
    (procedure: string) =>
    ({ name, type }: { name: string; type: string }) => {
      const own = knownTo[procedure];
      if (own && name in own) return own[name];
      if (name in known) return type.endsWith('[]') ? `{${String(known[name])}}` : known[name];
      if (type === 'jsonb') return JSON.stringify({ kind: 'message', roomId: circle.id, line: 'said something' });
      if (type === 'boolean') return true;
      // Must come before the general rule for arrays, which would put a user's id among the
      // integers.
      if (type === 'integer[]') return '{1,2}';
      if (type.endsWith('[]')) return `{${ann.id}}`;
      if (type === 'uuid') return mine;
      return type.startsWith('timestamp') ? '2999-01-01' : type === 'text' ? 'friends' : 1;
    };
  const touched: string[] = [];
  const { rows: writes } = await db.query<{ statement: string }>(WRITES);
  for (const { statement } of writes) {
    // A row comes back for each one that the policies let through. Nothing catches an error here,
    // so a write that is refused outright ends the test too.
    if ((await stranger.ask(`${statement} returning 1`)).length > 0) touched.push(statement);
  }
  expect(writes.length).toBeGreaterThan(8);
  expect(touched).toEqual(['update profiles set photo_path = photo_path']); // the stranger's own
  const { rows: held } = await db.query<{ rows: string }>(STATE, [HELD]);
  // Sorting the rows before hashing makes the result independent of the order in which the tables
  // return them.
  const state = async () =>
    (
      await db.query<{ it: string }>(
        // but for the stranger's own, and that of rooms which the stranger made meanwhile
        `select md5(string_agg(t, ',' order by t)) as it from (${held[0]?.rows}) x where t not like all (array(
          select '%' || $1 || '%' union all select '%' || id || '%' from constellations where created_by::text = $1))`,
        [stranger.id],
      )
    ).rows[0]?.it;
  const before = await state();
  // With no rows left to hash the result would be null, and null would equal null after each call.
  expect(before).toBeTruthy();
  const secrets = /Annabel|Benedict|Cleopatra|Lanterns/;
  const { rows: procedures } = await db.query<Procedure>(PROCEDURES);
  expect(procedures.length).toBeGreaterThan(80);
  for (const { name, arguments: args } of procedures) {
    if (name === 'delete_my_account') continue; // would end the stranger's visit
    const given = args ?? [];
    // Arguments go by name with a cast to their type, as in p_room => $1::uuid, so that text such
    // as {1,2} arrives as an array.
    const call = `select * from ${name}(${given.map((each, index) => `${each.name} => $${index + 1}::${each.type}`)})`;
    const values = given.map(valueOf(name));
    // A refusal is an answer as well, so the text of its message is searched too.
    const answer = await stranger.ask(call, values).catch((error: Error) => error.message);
    expect([name, JSON.stringify(answer).match(secrets)]).toEqual([name, null]);
    expect([name, await state()]).toEqual([name, before]);
    // Without a user the call must end in 42501, PostgreSQL's code for insufficient privilege. Had
    // it gone through, the rows would stand here instead of the code.
    const unnamed = await as(db, null)(call, values).catch((error: { code: string }) => error.code);
    expect([name, unnamed]).toEqual([name, '42501']);
  }
  for (const { name, columns } of (await db.query<{ name: string; columns: string }>(TABLES)).rows) {
    const rows = await stranger.ask(`select ${columns} from ${name}`);
    expect([name, JSON.stringify(rows).match(secrets)]).toEqual([name, null]);
  }

  // Feeds ask the policies alone, by a token that outlives its session.
  const { rows: feeds } = await db.query<{ name: string }>(
    `select tablename as name from pg_publication_tables where pubname = 'supabase_realtime'`,
  );
  for (const { name } of feeds) {
    const hears = async (session: object) => {
      const caller = { role: 'authenticated', claims: { sub: ann.id, ...session } } as const;
      return (await asCaller(db, caller, (tx) => tx.query(`select 1 from ${name}`))).rows.length > 0;
    };
    // Ann hears a feed with a token that names no session, but not with one whose session doesn't
    // exist. The first half also shows that the table holds something for her, so a table added to
    // the publication needs a row among those inserted above.
    expect([name, await hears({}), await hears({ session_id: randomUUID() })]).toEqual([name, true, false]);
  }
  await db.close();
}, 60_000);
