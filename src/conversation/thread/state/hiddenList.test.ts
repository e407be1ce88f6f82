import { beforeEach, expect, it } from 'vitest';
import { hiddenByRoom } from '@/rooms/hiddenMessages';
import { createHiddenList } from './hiddenList';

/** A phone's storage whose reads can fail. */
function phone(stored: string[]) {
  let text = JSON.stringify(stored);
  let fails = 0;
  return {
    stored: () => JSON.parse(text) as string[],
    failNext: (times: number) => void (fails = times),
    read: async () => {
      if (fails-- > 0) throw new Error('no');
      return text;
    },
    write: async (_key: string, next: string) => void (text = next),
  };
}
beforeEach(() => hiddenByRoom.set(new Map()));
const settled = () => new Promise((resolve) => setTimeout(resolve));

it.each([
  ['read again, after the first read failed', 1, ['old', 'new'], ['old', 'new']],
  ['kept as it is, while it can’t be read', 2, ['new'], ['old']],
])('hides a message, and the stored list is %s', async (_what, failures, shown, stored) => {
  const storage = phone(['old']);
  storage.failNext(failures);
  const list = createHiddenList('room', storage);
  list.start();
  await settled();
  list.hide('new');
  expect(list.ids.get()).toContain('new');
  await settled();
  expect(list.ids.get()).toEqual(shown);
  expect(storage.stored()).toEqual(stored);
});

it('brings a hidden message back, and forgets those that are gone', async () => {
  const storage = phone(['a', 'b']);
  const list = createHiddenList('room', storage);
  list.start();
  await settled();
  list.hide('c');
  list.show('a');
  list.prune(new Set(['c']));
  await settled();
  expect(storage.stored()).toEqual(['c']);
});

it('knows what the same chat hides while it lies open once more over this one', async () => {
  const storage = phone(['a']);
  const [under, over] = [createHiddenList('room', storage), createHiddenList('room', storage)];
  const releases = [under.start(), over.start()];
  await settled();
  over.hide('b');
  releases[1]?.();
  expect(under.ids.get()).toEqual(['a', 'b']);
  under.hide('c');
  await settled();
  expect(storage.stored()).toEqual(['a', 'b', 'c']);
  releases[0]?.();
});

it('hides what was deleted while the same chat was opening once more', async () => {
  const storage = phone(['a']);
  const [under, over] = [createHiddenList('room', storage), createHiddenList('room', storage)];
  const releases = [under.start()];
  await settled();
  releases.push(over.start()); // reads before the next line stores
  under.hide('b');
  await settled();
  expect([under.ids.get(), over.ids.get(), storage.stored()]).toEqual([
    ['a', 'b'],
    ['a', 'b'],
    ['a', 'b'],
  ]);
  releases.forEach((release) => release());
});
