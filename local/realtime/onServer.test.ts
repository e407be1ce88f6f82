/*
 * Runs the realtime service against a Postgres server in situations that need several connections
 * at once: a token swapped while a policy is still being asked, a publication altered beside an
 * open transaction, and a listening connection that is cut. One kit serves all the tests, so rows
 * and tables stay from one to the next, while the phones hang up before each. A followed channel
 * hands back arrays that go on filling, and the tests compare these with what should have been
 * heard.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, beforeEach, describe, expect, it } from 'vitest';
import { openServer } from '../database/server';
import { joined, soon, startRealtime, type RealtimeKit } from './kit';

/**
 * When this is unset or empty, the whole group is skipped.
 */
const address = process.env.VELMORA_TEST_DATABASE;

// The embedded database has one connection, so nothing there happens at the same time or is cut off.
describe.runIf(address)('on a Postgres server', () => {
  let kit: RealtimeKit;
  const [ana, stranger] = [randomUUID(), randomUUID()];

  beforeAll(async () => {
    // The sleep holds back each answer of the policy for about 0.3 seconds, which gives the first
    // test time to swap the token in between.
    kit = await startRealtime(`
      create table notes (id int primary key, owner uuid);
      create function is_mine(owner uuid) returns boolean language sql as $$
        select pg_sleep(0.3) is not null and owner = auth.uid() $$;
      alter table notes enable row level security;
      create policy read on notes for select to authenticated using (is_mine(owner));
      grant select on notes to authenticated;
      alter publication supabase_realtime add table notes`);
  });
  afterAll(() => kit.close());
  beforeEach(() => kit.hangUp());

  // The token is a function so that a later `setAuth` picks up whatever the test has put in its
  // variable by then.
  async function follow(token: () => string) {
    const phone = await kit.phone(token);
    const statuses: string[] = [];
    const ids: unknown[] = [];
    const wish = { event: 'INSERT', schema: 'public', table: 'notes' } as const;
    const channel = phone.channel('notes').on('postgres_changes', wish, (change) => ids.push(change.new.id));
    await joined(channel, (status) => statuses.push(status));
    return { phone, statuses, ids };
  }

  it('tells nothing to somebody else who has taken over the phone meanwhile', async () => {
    let token = kit.tokenFor(ana);
    const { phone, ids } = await follow(() => token);
    await kit.db.query('insert into notes values (1, $1)', [ana]);
    // After 100 ms the policy is still sleeping, so the swap falls between question and answer.
    // The 500 ms further down outlast the rest of the sleep; an empty list before that would prove
    // nothing.
    await new Promise((resolve) => setTimeout(resolve, 100));
    token = kit.tokenFor(stranger);
    await phone.realtime.setAuth();
    await new Promise((resolve) => setTimeout(resolve, 500));
    expect(ids).toEqual([]);
  });

  it('keeps out of the way of a migration', async () => {
    await kit.db.exec('create table late (id int primary key)');
    await kit.db.transaction(async (tx) => {
      await tx.query('select realtime.follow_publication()'); // as this service does after every change of the schema
      // This runs outside `tx`, which stays open meanwhile. If following the publication held a
      // lock that this statement needs, each would wait for the other and the test would time out.
      await expect(kit.db.exec('alter publication supabase_realtime add table late')).resolves.not.toThrow();
    });
  });

  it('listens again after the server was away, and has clients connect again', async () => {
    const { statuses, ids } = await follow(() => kit.tokenFor(ana));
    const { rows } = await kit.db.query<{ name: string }>('select current_database() as name');
    const admin = await openServer(address ?? '');
    const listeners = `from pg_stat_activity where datname = '${rows[0]?.name}' and query in ('listen "realtime"', '')`;
    // The ban comes before the cut, so that the service's tries to listen again fail until it is
    // lifted.
    await admin.exec(`alter database ${rows[0]?.name} allow_connections false`);
    await admin.exec(`select pg_terminate_backend(pid) ${listeners}`);
    await new Promise((resolve) => setTimeout(resolve, 2_500));
    await admin.exec(`alter database ${rows[0]?.name} allow_connections true`);
    await soon(() => expect(statuses).toEqual(['SUBSCRIBED', 'CHANNEL_ERROR', 'SUBSCRIBED']));
    // Row 2 is written only after the second SUBSCRIBED, since a change made while the phone is
    // away is not sent later.
    await kit.db.query('insert into notes values (2, $1)', [ana]);
    await soon(() => expect(ids).toEqual([2]));
    expect((await admin.query(`select ${listeners}`)).rows).toHaveLength(1); // no failed try has left one behind
    await admin.close();
  });
});
