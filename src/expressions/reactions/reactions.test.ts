/*
 * Tests how the reactions of an open chat hold up when answers and feed come late, twice, out of
 * order or not at all. One fake backend, driven by seeded chance, serves two people and is
 * compared with what both are shown in the end. A smaller one, for a single user, lets a test
 * answer the changes one by one and speak through the feed. The remaining tests check the plain
 * functions for emoji and groups.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { CachedReaction, MessageCache } from '@/rooms/cache/messageCache.types';
import { seededRandom } from '@/seededRandom';
import { groupReactions, isReactionEmoji, type Reaction, reactionsLabel } from './reaction';
import { createReactions } from './reactions';

beforeEach(() => void vi.spyOn(console, 'error').mockImplementation(() => {}));
afterEach(() => void vi.useRealTimers());

const MESSAGES = ['m1', 'm2'];
/**
 * Comes back after the promise callbacks that are due have run, so the code under test has got as
 * far as its next wait.
 */
const settled = () => new Promise(setImmediate);

/** A backend that everything reaches, and leaves, when the test picks it. */
function backend(random: () => number) {
  const rows = new Map<string, Reaction>();
  // One feed per person, under the user's id; a second start for the same person would replace the
  // first.
  const feeds = new Map<string, { hear(reaction: Reaction): void; gap(): void }>();
  let onItsWay: { told?: string; arrive(): void }[] = [];
  let time = 0;
  // Parks whoever waits until goOn picks them. A name in told marks word from that person's feed,
  // which is lost when the feed breaks; calls carry none.
  const way = (told?: string) => new Promise<void>((arrive) => onItsWay.push({ told, arrive }));
  const world = {
    /** How often an answer is lost. */
    losses: { reads: 0, changes: 0 },
    person(me: string) {
      const reactions = createReactions('home', me, {
        // Waits once on the way there and once on the way back. The rows are picked in between, so
        // the answer can be out of date when it arrives.
        async readReactions(_, ids) {
          await way();
          const found = [...rows.values()].filter(({ messageId }) => ids.includes(messageId));
          await way();
          if (random() < world.losses.reads) throw new Error('no answer');
          return found;
        },
        async setReaction(messageId, emoji) {
          await way();
          // Lost before the row is written, so the backend doesn't hold the change. The throw
          // further down comes after the writing, when it does. The caller can't tell the two
          // apart and has to read again.
          if (random() < world.losses.changes) throw new Error('refused');
          // Counts up by a microsecond: the seventh change ends in .000007. The padding lets
          // byTime compare the times as text.
          const createdAt = `2026-01-01T00:00:00.${String(++time).padStart(6, '0')}+00:00`;
          const row = { messageId, userId: me, emoji, createdAt };
          rows.set(`${messageId} ${me}`, row);
          // Tells the sender too. About one time in five there are two copies, and each travels by
          // itself, so they can arrive far apart or after newer ones.
          for (const [told, { hear }] of feeds)
            for (let copies = random() < 0.2 ? 2 : 1; copies > 0; copies--) void way(told).then(() => hear(row));
          await way();
          if (random() < world.losses.changes) throw new Error('no answer');
        },
        onReaction(_, hear, gap) {
          feeds.set(me, { hear, gap });
          return () => feeds.delete(me);
        },
        readCachedReactions: async () => [],
        saveCachedReactions: async () => {},
      });
      reactions.start();
      return reactions;
    },
    /** Lets anything of what is on its way arrive; answers whether there was something. */
    async goOn() {
      // With nothing on its way the splice gives an empty array, next is undefined and the answer
      // is false, which ends the draining loop of the test.
      const [next] = onItsWay.splice(Math.floor(random() * onItsWay.length), 1);
      next?.arrive();
      await settled();
      return next !== undefined;
    },
    /** A feed that breaks loses what it would have told. */
    breakFeed(me: string) {
      onItsWay = onItsWay.filter(({ told }) => told !== me);
      feeds.get(me)?.gap();
    },
    // Sorts because a Map keeps the old place of a row that is written again, while a changed
    // reaction has to count from its new time.
    groups: (messageId: string, me: string) =>
      groupReactions([...rows.values()].filter((row) => row.messageId === messageId).sort(byTime), me),
  };
  return world;
}
const byTime = (a: Reaction, b: Reaction) => (a.createdAt < b.createdAt ? -1 : 1);

it('always comes to show two people what the backend holds, whatever their clocks say', async () => {
  // Fakes the clock alone; settled still needs the real setImmediate.
  vi.useFakeTimers({ toFake: ['Date'] });
  // The seed decides every chance in a round, and a failure names it, so the same round can be run
  // again.
  for (let seed = 1; seed <= 300; seed++) {
    const random = seededRandom(seed);
    const pick = <T>(list: readonly T[]) => list[Math.floor(random() * list.length)] as T;
    const world = backend(random);
    // Odd seeds never lose a read or break a feed, so there the code must come right without a gap
    // to make it read again. Changes can fail in both kinds.
    const isLossy = seed % 2 === 0;
    world.losses = { reads: isLossy ? 0.2 : 0, changes: 0.2 };
    const people = ['ada', 'noor'].map((me) => ({ me, reactions: world.person(me) }));
    for (let n = 0; n < 60; n++) {
      const { me, reactions } = pick(people);
      // Sets noor's clock ten seconds ahead of ada's, so an order taken from the phones would come
      // out wrong.
      vi.setSystemTime(me === 'ada' ? 1_800_000_000_000 : 1_800_000_010_000);
      const deed = random();
      // A quarter of the steps are taps and a twentieth follow none, one or both messages. Another
      // twentieth break the feed in lossy rounds; the rest let something arrive.
      if (deed < 0.25) reactions.react(pick(MESSAGES), pick(['👍', '😂']));
      else if (deed < 0.3) reactions.follow(MESSAGES.slice(0, n % 3));
      else if (deed < 0.35 && isLossy) world.breakFeed(me);
      else await world.goOn();
    }
    // Reads must get through from here on, or the two could never catch up. Changes may still
    // fail, as a failed one leads to another read.
    world.losses = { reads: 0, changes: 0.2 };
    for (const { me, reactions } of people) {
      reactions.follow(MESSAGES);
      if (isLossy) world.breakFeed(me); // the last read may have failed
    }
    // Runs until nothing is on its way, including what the arrivals themselves set off.
    while (await world.goOn());
    for (const { me, reactions } of people) {
      const shown = MESSAGES.map((id) => reactions.groups.get().get(id) ?? []);
      expect(shown, `seed ${seed}, ${me}`).toEqual(MESSAGES.map((id) => world.groups(id, me)));
    }
  }
});

const day = (n: number) => `2026-01-0${n}T00:00:00Z`;

/** One chat whose changes the test answers, in the order in which they were made. */
function chat(kept: CachedReaction[] = []) {
  // The one reaction that the backend holds at first. Reads hand out this same array, so a change
  // that was taken shows up in the next one.
  const rows = [{ messageId: 'm1', userId: 'noor', emoji: '👍' as string | null, createdAt: day(2) }];
  const sent: (string | null)[] = [];
  const answers: ((isTaken: boolean) => void)[] = [];
  const saved = vi.fn<MessageCache['saveCachedReactions']>();
  let hear: (reaction: Reaction) => void = () => {};
  const reactions = createReactions('home', 'ada', {
    readReactions: async () => rows,
    async setReaction(messageId, emoji) {
      sent.push(emoji);
      // Hangs until the test calls answer, which settles the oldest open change: true writes the
      // row, false makes the call fail.
      if (!(await new Promise((answer) => answers.push(answer)))) throw new Error('refused');
      rows.push({ messageId, userId: 'ada', emoji, createdAt: day(3) });
    },
    onReaction(_, onChange) {
      hear = onChange;
      return () => {};
    },
    readCachedReactions: async () => kept,
    saveCachedReactions: async (...all) => saved(...all),
  });
  const release = reactions.start();
  const shown = (id = 'm1') => reactionsLabel(reactions.groups.get().get(id) ?? []).replace('Reactions: ', '');
  const answer = async (isTaken: boolean) => {
    answers.shift()?.(isTaken);
    await settled();
  };
  return { reactions, release, sent, saved, shown, answer, hear: (reaction: Reaction) => hear(reaction) };
}

it('shows a tap at once, sends the newest of those that wait, and falls back to what was taken', async () => {
  const { reactions, sent, shown, answer } = chat();
  // The first tap is sent at once and the rest wait. The second 👍 takes the first one back, so 😢
  // is set anew and is the only one of them to be sent.
  for (const emoji of ['😂', '😮', '👍', '👍', '😢']) reactions.react('m1', emoji);
  expect(shown()).toBe('😢 1');
  await answer(true);
  expect(sent).toEqual(['😂', '😢']);
  expect(shown()).toBe('😢 1');
  // The refusal drops 😢 and leads to a read, which brings noor's 👍 along with the 😂 that was taken
  // before.
  await answer(false);
  expect(shown()).toBe('👍 1, 😂 1');
  // The user has 😂 by now, so the same emoji takes it back and null is sent.
  reactions.react('m1', '😂');
  expect(shown()).toBe('👍 1');
  expect(sent).toEqual(['😂', '😢', null]);
});

it('shows what the phone kept until the backend tells more, and keeps that', async () => {
  const old = { userId: 'sam', emoji: '😢', createdAt: day(1) };
  const { reactions, release, saved, shown, hear } = chat(['m1', 'm2'].map((messageId) => ({ ...old, messageId })));
  await settled();
  expect([shown('m1'), shown('m2')]).toEqual(['😢 1', '😢 1']);
  reactions.follow(['m1']);
  await settled();
  // The read didn't tell of sam on m1, so what was kept there goes. On m2, which wasn't read, it
  // stays.
  expect([shown('m1'), shown('m2')]).toEqual(['👍 1', '😢 1']);
  const before = reactions.groups.get();
  hear({ messageId: 'm1', userId: 'sam', emoji: null, createdAt: day(3) });
  hear({ messageId: 'm1', userId: 'ada', emoji: '👍', createdAt: day(3) });
  expect(shown('m1')).toBe('👍 2');
  expect(reactions.groups.get().get('m2')).toBe(before.get('m2')); // or every message would be drawn anew
  // Closing saves at once, without waiting for the timer.
  release();
  const [, , ids, reactionsKept] = saved.mock.lastCall ?? [];
  // m2 is left out because the backend hasn't told of it. In the list below sam is missing, having
  // taken the reaction back.
  expect(ids).toEqual(['m1']);
  expect(reactionsKept?.map(({ userId }) => userId)).toEqual(['noor', 'ada']);
});

// The family is seven code points, joiners included, and fits the limit of 16; seventeen thumbs
// don't. A digit or a space is ASCII and rules the text out.
it.each([
  ['👍', true],
  ['❤️', true],
  ['👨‍👩‍👧‍👦', true],
  ['1️⃣', false],
  ['👍 ', false],
  ['👍'.repeat(17), false],
  ['', false],
  [null, false],
])('tells whether %s can be a reaction', (text, can) => {
  expect(isReactionEmoji(text)).toBe(can);
});

it('groups by emoji in the order of first use', () => {
  const made = ['ada 👍', 'noor 😂', 'sam 👍'].map((text) => text.split(' '));
  const groups = groupReactions(
    made.map(([userId = '', emoji = '']) => ({ userId, emoji })),
    'sam',
  );
  // sam's 👍 joins the group that ada began, so it stays ahead of 😂 although it was made later.
  expect(groups).toEqual([
    { emoji: '👍', count: 2, userIds: ['ada', 'sam'], mine: true },
    { emoji: '😂', count: 1, userIds: ['noor'], mine: false },
  ]);
});

it('tells of what others have just put under a message, once', async () => {
  const { reactions, hear } = chat();
  const told: (string | null | undefined)[] = [];
  reactions.newest.subscribe(() => told.push(reactions.newest.get()?.emoji));
  // Needed first, as newest tells only of messages that the chat has loaded. The read itself sets
  // nothing there.
  reactions.follow(['m1']);
  await settled();
  const reaction = (userId: string, emoji: string | null, at: number) =>
    hear({ messageId: 'm1', userId, emoji, createdAt: day(at) });
  reaction('noor', '😂', 4);
  reaction('noor', '😂', 4); // the feed may tell it twice
  reaction('noor', '👍', 2); // or late
  reaction('ada', '😢', 5);
  reaction('noor', null, 6);
  // The repeat changes nothing, the late 👍 is older than the 😂 held, ada is the user, and null is
  // no emoji, so one is left.
  expect(told).toEqual(['😂']);
});
