/*
 * Drives the path cache by hand: time moves when a test sets `clock.now`, and a load stays open
 * until the test answers or fails it. That makes it possible to look at the cache while a question
 * is under way. `soon` has to be awaited after a request before `asked` is read, because the cache
 * collects ids first and loads them in a microtask.
 */
import { expect, it, vi } from 'vitest';
import { createPhotoPathCache, PATH_TTL_MS } from './photoPathCache';

type Paths = Record<string, string | null>;

/** A cache on a clock of its own, whose questions the test answers when it likes. */
function cache() {
  const clock = { now: 0 };
  const asked: { ids: string[]; answer: (paths: Paths) => void; fail: (error: Error) => void }[] = [];
  const load = (ids: string[]) =>
    new Promise<Paths>((answer, fail) => {
      asked.push({ ids, answer, fail });
    });
  const onError = vi.fn<(error: unknown) => void>();
  const changed = vi.fn<() => void>();
  const paths = createPhotoPathCache(load, { now: () => clock.now, onError });
  paths.subscribe(changed);
  return { clock, asked, onError, changed, paths };
}
const soon = () => new Promise((resolve) => setTimeout(resolve, 0));

it('asks for the people of a whole screen together, a hundred at a time, and for nobody twice', async () => {
  const { asked, paths } = cache();
  // The empty id is left out and `p0` counts once, which leaves 250 people: two full batches and
  // one of 50.
  for (let n = 0; n < 250; n++) paths.request([`p${n}`, '', 'p0']);
  await soon();
  expect(asked.map(({ ids }) => ids.length)).toEqual([100, 100, 50]);
  // Nothing has been answered yet, so `p7` is still under way and not asked for again.
  paths.request(['p7']);
  await soon();
  expect(asked).toHaveLength(3);
});

it('trusts an answer for five minutes, also that somebody has no photo, and shows it longer', async () => {
  const { clock, asked, changed, paths } = cache();
  paths.request(['ada', 'noor']);
  await soon();
  // Noor is missing from the answer and is remembered as null, while Sam, who was never asked for,
  // stays undefined.
  asked[0]?.answer({ ada: 'ada/1.jpg' });
  await soon();
  expect(changed).toHaveBeenCalledOnce();
  expect([paths.peek('ada'), paths.peek('noor'), paths.peek('sam')]).toEqual(['ada/1.jpg', null, undefined]);
  clock.now = PATH_TTL_MS - 1;
  paths.request(['ada', 'noor']);
  await soon();
  expect(asked).toHaveLength(1);
  // An age of 299,999 ms is still fresh, one of exactly 300,000 is not. The old answer can be
  // peeked at while the new one is awaited.
  clock.now = PATH_TTL_MS;
  paths.request(['noor']);
  await soon();
  expect(asked[1]?.ids).toEqual(['noor']);
  expect(paths.peek('noor')).toBeNull();
});

it('asks again after a failure', async () => {
  const { asked, onError, paths } = cache();
  paths.request(['ada']);
  await soon();
  // A failure stores nothing and takes the id off those under way, so the next request goes out.
  asked[0]?.fail(new Error('offline'));
  await soon();
  expect(onError).toHaveBeenCalledOnce();
  paths.request(['ada']);
  await soon();
  expect(asked).toHaveLength(2);
});

it('keeps what was learnt elsewhere while an answer was under way', async () => {
  const { asked, paths } = cache();
  paths.request(['ada', 'noor']);
  await soon();
  // Makes Ada fresh before the answer comes, and the answer fills in only those who are not.
  paths.prime({ ada: 'ada/new.jpg' });
  asked[0]?.answer({ ada: 'ada/old.jpg', noor: 'noor/1.jpg' });
  await soon();
  expect([paths.peek('ada'), paths.peek('noor')]).toEqual(['ada/new.jpg', 'noor/1.jpg']);
});

it('tells of what it is given only when that is news', () => {
  const { changed, paths } = cache();
  // Null is news here, because nothing was known of Ada before.
  paths.prime({ ada: null });
  paths.prime({ ada: null });
  expect(changed).toHaveBeenCalledOnce();
  paths.prime({ ada: 'ada/1.jpg' });
  expect(changed).toHaveBeenCalledTimes(2);
});
