/*
 * Checks that an owned store starts anew at each change of owner, tells its listeners, and
 * otherwise keeps its value.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { createOwnedStore, setOwner } from './owner';

beforeEach(() => setOwner('ada'));

it.each<[string, (string | null)[]]>([
  ['the next person', ['noor']],
  ['the same person, who was away', [null, 'ada']],
])('shows %s nothing that was remembered before, and no answer to what was asked then', (_, owners) => {
  const names = createOwnedStore(() => new Map<string, string>());
  const changed = vi.fn<() => void>();
  const release = names.subscribe(changed);
  const asked = names.get();
  asked.set('a', 'Ada');
  for (const owner of owners) setOwner(owner);
  // The late answer lands in the map of the earlier stay, which the store no longer holds, even
  // when the same person is back.
  asked.set('b', 'Ben');
  expect([...names.get()]).toEqual([]);
  expect(changed).toHaveBeenCalledTimes(owners.length);

  const next = new Map([['c', 'Cleo']]);
  names.set(next);
  release();
  setOwner(owners.at(-1) ?? null); // as at every renewal of the session
  expect(names.get()).toBe(next);
  expect(changed).toHaveBeenCalledTimes(owners.length + 1);
});
