/*
 * Checks createStars against a fake backend that records what it is asked and answers one call at
 * a time. The tests compare two views: the ids shown, which change at once, and the calls made,
 * which must wait for each other. Each test calls start first, so a list is always the first call
 * in the queue.
 */
import { expect, it, vi } from 'vitest';
import { createStars, markStarsChanged } from './stars';

/** A backend whose answers wait until the test lets them go, in the order in which it was asked. */
function backend(...starred: string[]) {
  const asked: string[] = [];
  const waiting: ((isRefused: boolean) => void)[] = [];
  const held = new Set(starred);
  const ask = <T>(what: string, answer: () => T) =>
    new Promise<T>((resolve, reject) => {
      asked.push(what);
      waiting.push((isRefused) => (isRefused ? reject(new Error('refused')) : resolve(answer())));
    });
  const stars = createStars('home', {
    list: () => {
      const answer = [...held].map((messageId) => ({ messageId })); // as it is when asked
      return ask('list', () => answer);
    },
    // The held set changes only when the call is answered, so a refused star leaves it as it was.
    star: (_roomId, id) => ask(`star ${id}`, () => void held.add(id)),
    unstar: (id) => ask(`unstar ${id}`, () => void held.delete(id)),
  });
  const next = async (isRefused = false) => {
    // A queued call may reach the backend only some steps after the toggle, so this waits until
    // there is one to answer.
    await vi.waitFor(() => expect(waiting).not.toEqual([]));
    waiting.shift()?.(isRefused);
    // Lets the promise callbacks behind the answer run, so that the store has updated and the next
    // call has been made.
    await new Promise(setImmediate);
  };
  return { stars, asked, next, shown: () => [...stars.ids.get()] };
}

it('shows each change at once, and makes one after the other', async () => {
  const { stars, asked, next, shown } = backend('a');
  const release = stars.start();
  void stars.toggle('b');
  void stars.toggle('b');
  void stars.toggle('c');
  // Over an empty known set the three changes give b, then nothing, then c.
  expect(shown()).toEqual(['c']);
  await next();
  expect(shown()).toEqual(['a', 'c']); // what was read is older than what was chosen
  expect(asked).toEqual(['list', 'star b']);
  await next();
  await next();
  await next();
  expect(asked).toEqual(['list', 'star b', 'unstar b', 'star c']);
  expect(shown()).toEqual(['a', 'c']);
  release();
});

it('takes a refused star back, and follows changes made elsewhere', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const { stars, asked, next, shown } = backend('a');
  const release = stars.start();
  await next();
  void stars.toggle('b');
  // The refused change is dropped from the waiting ones and a new list is queued, which the next
  // line refuses as well. The known ids stay at 'a' through both.
  await next(true);
  expect(shown()).toEqual(['a']);
  await next(true); // nor can they be read again
  expect(shown()).toEqual(['a']);
  markStarsChanged();
  await next();
  expect(asked).toEqual(['list', 'star b', 'list', 'list']);
  release();
  markStarsChanged();
  expect(asked).toHaveLength(4);
});
