/*
 * Drives the results of a search whose answers come only when the test gives them. Each call to
 * the search is kept in `asked` with its resolver, so an answer can come late, after a newer
 * question, or as a failure. Fake timers take the place of the user's pauses. Even the first
 * search waits for a timer of 0 ms, so the tests advance the clock once before they answer
 * anything.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { GiphyRef } from '../giphyRef';
import type { GiphyPage } from './giphy';
import { createGiphyResults } from './giphyResults';

const items = (...ids: string[]) => ids.map((id) => ({ id }) as GiphyRef);

/** What was asked for, as in "cat 24", with the way to answer it. */
let asked: { what: string; answer: (page: GiphyPage | 'failed') => void }[] = [];
const open = () => {
  const found = createGiphyResults(
    (query, offset) => new Promise((answer) => asked.push({ what: `${query} ${offset}`, answer })),
  );
  found.start();
  return {
    ...found,
    shown: () =>
      found.results
        .get()
        .items.map(({ id }) => id)
        .join(''),
  };
};
const questions = () => asked.map(({ what }) => what);
/**
 * Each character of `ids` becomes one item, so 'abc' gives three. Advancing by 0 ms lets the
 * awaiting `load` go on.
 */
async function answer(index: number, ids: string, next: number | null = null) {
  asked[index]?.answer({ items: items(...ids), next });
  await vi.advanceTimersByTimeAsync(0);
}

beforeEach(() => {
  asked = [];
  vi.useFakeTimers();
});
afterEach(() => void vi.useRealTimers());

it('searches once the user pauses, and at once when the field is empty', async () => {
  const found = open();
  await vi.advanceTimersByTimeAsync(0);
  for (const text of ['c', 'ca', 'cat']) {
    found.type(text);
    // 300 ms is short of the pause of 350, so each new text cancels the search for the one before.
    // The 50 ms after the loop complete the pause for "cat".
    await vi.advanceTimersByTimeAsync(300);
  }
  expect(questions()).toEqual([' 0']);
  await vi.advanceTimersByTimeAsync(50);
  found.type('');
  await vi.advanceTimersByTimeAsync(0);
  expect(questions()).toEqual([' 0', 'cat 0', ' 0']);
});

it('shows only the newest answer, and the last one until then', async () => {
  const found = open();
  await vi.advanceTimersByTimeAsync(0);
  found.type('cat');
  await vi.advanceTimersByTimeAsync(350);
  // This answers the first, empty search after "cat" was asked for, so it must change nothing.
  await answer(0, 'xyz', 24);
  expect(found.shown()).toBe('');
  await answer(1, 'abc', 24);
  found.type('dog');
  await vi.advanceTimersByTimeAsync(350);
  expect([found.shown(), found.results.get().status]).toEqual(['abc', 'loading']);
  await answer(2, 'd');
  expect(found.shown()).toBe('d');
});

it('adds further pages without what is there already, until the last or a failed one', async () => {
  const found = open();
  await vi.advanceTimersByTimeAsync(0);
  // Nothing is asked here, as no page has said yet where the next one begins.
  found.more();
  await answer(0, 'abc', 24);
  found.more();
  // The second call is dropped, since the first has already set the status to loading.
  found.more();
  await answer(1, 'cd', 48);
  expect(found.shown()).toBe('abcd');
  found.more();
  asked[2]?.answer('failed');
  await vi.advanceTimersByTimeAsync(0);
  // The next offset is still 48, but the failed status stops further pages until `again` starts
  // over at 0.
  found.more();
  expect([questions(), found.shown()]).toEqual([[' 0', ' 24', ' 48'], 'abcd']);
  void found.again();
  await answer(3, 'e');
  found.more();
  expect(questions()).toHaveLength(4);
});
