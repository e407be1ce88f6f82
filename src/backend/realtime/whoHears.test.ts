/*
 * Runs the private lines, the relay and the row feed for several people against a backend, and
 * checks both who hears a change and who does not. The tests share one pattern: listen, wait until
 * the channels have settled, cause a change as one person, then wait for it to arrive. Silence is
 * checked last, once the rightful listener has heard, since an empty list proves nothing before
 * that. What is opened goes into `releases`, which is emptied after each test.
 */
import { afterEach, expect, vi } from 'vitest';
import { type Person, withPeople } from '@/testing/people';
import { room } from '../../../supabase/tests/kit';

/**
 * Merged into one object, whose functions the tests call on a person, as in `ada.relay`. Were two
 * modules to export the same name, the later one here would win.
 */
const modules = async () => ({
  ...(await import('@/backend/client/ask')),
  ...(await import('@/backend/client/channels')),
  ...(await import('./privateLine')),
  ...(await import('./rowFeed')),
  ...(await import('./topics')),
  ...(await import('@/watch/watchEvent')),
});
type Somebody = Person<typeof modules>;
/**
 * With file scope the room is made once and shared, so a test that alters its members would affect
 * the others. The test of comings and goings makes rooms of its own.
 */
const it = withPeople(['Ada', 'Noor', 'Stranger'], modules)
  .extend('home', { scope: 'file' }, ({ backend, ada, noor }) => room(backend.db, 'friends', [ada, noor]))
  .extend('membership', { scope: 'file' }, ({ ada, home }) => home.member[ada.id] ?? '');

const releases: (() => void)[] = [];
// `splice(0)` empties the list as it hands it over, so nothing is released a second time after the
// next test.
afterEach(() => releases.splice(0).forEach((release) => release()));

/** Listens as one person to the inbox of another. */
function listen(person: Somebody, topic: string, event: string, owner = person) {
  const heard: unknown[] = [];
  const line = person.privateLine(person.inboxTopic(topic, owner.id), event, (payload) => heard.push(payload));
  releases.push(line.close);
  return { heard, line };
}

it('brings a signal to the members of a room, and nothing to a stranger who listens at their inbox', async ({
  ada,
  noor,
  stranger,
  home,
}) => {
  // One join below is meant to be refused, so errors written to the console are expected here.
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const topic = ada.watchTopic(home.id);
  const member = listen(noor, topic, 'watch');
  const spy = listen(stranger, topic, 'watch', noor);
  const own = listen(stranger, topic, 'watch');
  await vi.waitFor(() => {
    // A refused join shows as 'retrying', not 'closed'. The stranger's own inbox does join, which
    // shows that the refusal hangs on whose inbox it is.
    expect([member, spy, own].map(({ line }) => line.status())).toEqual(['joined', 'retrying', 'joined']);
  });

  await ada.relay(topic, 'watch', { kind: 'play', by: 'somebody else', name: 'Ada', at: 3 });
  await vi.waitFor(() => expect(member.heard).toHaveLength(1));
  // The relay was given 'somebody else' as the sender, yet the event names Ada: a sender cannot
  // pass for another.
  expect(noor.asWatchEvent(member.heard[0])).toEqual({ kind: 'play', by: ada.id, name: 'Ada', at: 3 });
  expect([spy.heard, own.heard]).toEqual([[], []]);
});

it('tells the members that sharing in their room has changed', async ({ ada, noor, home, membership }) => {
  const { heard, line } = listen(noor, noor.beaconTopic(home.id), 'beacon_changed');
  await vi.waitFor(() => expect(line.status()).toBe('joined'));
  await ada.ask(ada.supabase.from('beacons').upsert({ member_id: membership, captured_at: new Date().toISOString() }));
  // At least one signal is asked for, not an exact number.
  await vi.waitFor(() => expect(heard.length).toBeGreaterThan(0));
});

it('tells people alone that they came into a room, that it has changed or is gone, or that they were removed', async ({
  backend,
  ada,
  noor,
  stranger,
}) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const own = listen(noor, noor.ROOMS_TOPIC, 'rooms_changed');
  const spy = listen(stranger, noor.ROOMS_TOPIC, 'rooms_changed', noor);
  await vi.waitFor(() => expect([own, spy].map(({ line }) => line.status())).toEqual(['joined', 'retrying']));

  // Each step waits for its own signal before the next begins, so the count climbs from 1 to 6 and
  // each rise belongs to one cause.
  const circle = await room(backend.db, 'friends', [ada, noor]);
  await vi.waitFor(() => expect(own.heard).toHaveLength(1));
  await ada.ask(ada.supabase.rpc('rename_constellation', { p_constellation: circle.id, p_name: 'Night' }));
  await vi.waitFor(() => expect(own.heard).toHaveLength(2));
  await ada.ask(ada.supabase.rpc('set_disappearing', { p_room: circle.id, p_seconds: 86_400 }));
  await vi.waitFor(() => expect(own.heard).toHaveLength(3));
  // The fourth signal must still reach Noor although she is no longer a member by then.
  await ada.ask(ada.supabase.rpc('remove_member', { p_member: circle.member[noor.id] ?? '' }));
  await vi.waitFor(() => expect(own.heard).toHaveLength(4));
  const chat = await room(backend.db, 'direct', [ada, noor]);
  await vi.waitFor(() => expect(own.heard).toHaveLength(5));
  await ada.ask(ada.supabase.rpc('leave_constellation', { p_constellation: chat.id })); // which closes it for both
  await vi.waitFor(() => expect(own.heard).toHaveLength(6));
  expect(spy.heard).toEqual([]);
});

it('brings new and changed messages of a room to its members alone', async ({
  ada,
  noor,
  stranger,
  home,
  membership,
}) => {
  const follow = (person: Somebody) => {
    const feed = { bodies: [] as unknown[], gaps: 0 };
    const release = person.followRows({
      name: `messages:${home.id}`,
      table: 'messages',
      changes: ['INSERT', 'UPDATE'],
      filter: `constellation_id=eq.${home.id}`,
      onRow: (row) => feed.bodies.push(row.body),
      onGap: () => feed.gaps++,
    });
    releases.push(release);
    return feed;
  };
  const member = follow(noor);
  const outsider = follow(stranger);
  await vi.waitFor(() => {
    // The stranger's channel joins as well, so it is not a refused join that keeps the message
    // from them.
    for (const { supabase } of [noor, stranger]) expect(supabase.getChannels()[0]?.state).toBe('joined');
  });
  // Chosen here so that the same message can be deleted by its id below.
  const id = crypto.randomUUID();
  const message = { id, constellation_id: home.id, sender_member_id: membership, kind: 'text', body: 'Home soon' };
  await ada.ask(ada.supabase.from('messages').insert(message));
  await ada.ask(ada.supabase.rpc('delete_message_for_everyone', { p_message: id }));
  // Deleting for everyone arrives as an update whose body is null. A row taken away would not be
  // told, as the feed asks for inserts and updates alone.
  await vi.waitFor(() => expect(member.bodies).toEqual(['Home soon', null]));
  expect(outsider.bodies).toEqual([]);
});
