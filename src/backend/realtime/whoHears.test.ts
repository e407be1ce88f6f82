import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest';
import { arrive } from '@/testing/people';
import { startBackend, type Backend } from '../../../local/backend';

const modules = async () => ({
  ...(await import('@/backend/client/ask')),
  ...(await import('@/backend/client/channels')),
  ...(await import('./privateLine')),
  ...(await import('./rowFeed')),
  ...(await import('./topics')),
  ...(await import('@/watch/watchEvent')),
});
type Person = Awaited<ReturnType<typeof arrive<Awaited<ReturnType<typeof modules>>>>>;

let backend: Backend;
let ada: Person;
let noor: Person;
let stranger: Person;
let room: string;
let membership: string;

beforeAll(async () => {
  backend = await startBackend();
  ada = await arrive(backend, 'Ada', modules);
  noor = await arrive(backend, 'Noor', modules);
  stranger = await arrive(backend, 'Sam', modules);
  const nothing = { p_place: false, p_glow: false, p_activity: false, p_battery: false };
  const [made] = await ada.ask(
    ada.supabase.rpc('create_constellation', { p_name: 'Home', p_kind: 'friends', ...nothing }),
  );
  room = made?.constellation_id ?? '';
  await backend.db.query('select private.enter_room($1, $2, false, false, false, false, false)', [room, noor.id]);
  const [mine] = await ada.ask(ada.supabase.from('memberships').select('id').eq('user_id', ada.id));
  membership = mine?.id ?? '';
});
afterAll(async () => {
  for (const person of [ada, noor, stranger]) await person?.leave();
  await backend.close();
});

const releases: (() => void)[] = [];
afterEach(() => releases.splice(0).forEach((release) => release()));

/** Listens as one person to the inbox of another. */
function listen(person: Person, topic: string, event: string, owner = person) {
  const heard: unknown[] = [];
  const line = person.privateLine(person.inboxTopic(topic, owner.id), event, (payload) => heard.push(payload));
  releases.push(line.close);
  return { heard, line };
}

it('brings a signal to the members of a room, and nothing to a stranger who listens at their inbox', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const topic = ada.watchTopic(room);
  const member = listen(noor, topic, 'watch');
  const spy = listen(stranger, topic, 'watch', noor);
  const own = listen(stranger, topic, 'watch');
  await vi.waitFor(() => {
    expect([member, spy, own].map(({ line }) => line.status())).toEqual(['joined', 'retrying', 'joined']);
  });

  await ada.relay(topic, 'watch', { kind: 'play', by: 'somebody else', name: 'Ada', at: 3 });
  await vi.waitFor(() => expect(member.heard).toHaveLength(1));
  expect(noor.asWatchEvent(member.heard[0])).toEqual({ kind: 'play', by: ada.id, name: 'Ada', at: 3 });
  expect([spy.heard, own.heard]).toEqual([[], []]);
});

it('tells the members that sharing in their room has changed', async () => {
  const { heard, line } = listen(noor, noor.beaconTopic(room), 'beacon_changed');
  await vi.waitFor(() => expect(line.status()).toBe('joined'));
  await ada.ask(ada.supabase.from('beacons').upsert({ member_id: membership, captured_at: new Date().toISOString() }));
  await vi.waitFor(() => expect(heard.length).toBeGreaterThan(0));
});

it('brings new and changed messages of a room to its members alone', async () => {
  const follow = (person: Person) => {
    const feed = { bodies: [] as unknown[], gaps: 0 };
    const release = person.followRows({
      name: `messages:${room}`,
      table: 'messages',
      changes: ['INSERT', 'UPDATE'],
      filter: `constellation_id=eq.${room}`,
      onRow: (row) => feed.bodies.push(row.body),
      onGap: () => feed.gaps++,
    });
    releases.push(release);
    return feed;
  };
  const member = follow(noor);
  const outsider = follow(stranger);
  await vi.waitFor(() => {
    for (const { supabase } of [noor, stranger]) expect(supabase.getChannels()[0]?.state).toBe('joined');
  });
  const id = crypto.randomUUID();
  const message = { id, constellation_id: room, sender_member_id: membership, kind: 'text', body: 'Home soon' };
  await ada.ask(ada.supabase.from('messages').insert(message));
  await ada.ask(ada.supabase.rpc('delete_message_for_everyone', { p_message: id }));
  await vi.waitFor(() => expect(member.bodies).toEqual(['Home soon', null]));
  expect(outsider.bodies).toEqual([]);
});
