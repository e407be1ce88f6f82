/*
 * Checks how stored choices are parsed, and how a change made before they have been read is merged
 * with them. Storage is a fake whose read stays open until the test settles it.
 */
import { expect, it, vi } from 'vitest';
import { createHomePrefs, parseHomePrefs } from './homePrefs';

/**
 * Taken from the parser itself, so these tests hold whatever the defaults are.
 */
const DEFAULTS = parseHomePrefs(null);

it.each(['', 'no JSON', 'null', '[]', '7', '{"layout":"grid","map":"no","moments":1}'])(
  'takes the defaults for what makes no sense in %s',
  (text) => {
    expect(parseHomePrefs(text)).toEqual(DEFAULTS);
  },
);

it('keeps the choices that make sense', () => {
  // A bad value costs only its own field: the unknown layout falls back while `exact` is kept.
  expect(parseHomePrefs('{"layout":"grid","exact":false}')).toEqual({ ...DEFAULTS, exact: false });
});

/** Choices that are read when `answer` is called. */
function held() {
  let answer: (text: string | null) => void = () => {};
  let fail: (error: Error) => void = () => {};
  // Calling `read` swaps in the promise's own resolve and reject, so `answer` and `fail` do
  // nothing before that.
  const read = () => new Promise<string | null>((resolve, reject) => ([answer, fail] = [resolve, reject]));
  const write = vi.fn<(key: string, text: string) => Promise<void>>(async () => {});
  const prefs = createHomePrefs({ read, write });
  const written = () => write.mock.calls.map(([, text]) => JSON.parse(text) as unknown);
  // Wrapped so that the current functions are looked up at the time of the call; handed out
  // directly, they would stay the empty ones.
  return { prefs, answer: (text: string) => answer(text), fail: (error: Error) => fail(error), written };
}

it('lays a change over the stored choices that are still being read', async () => {
  const { prefs, answer, written } = held();
  const told = vi.fn<() => void>();
  prefs.subscribe(told);
  const changed = prefs.change({ battery: false });
  // The change shows at once, before storage has answered.
  expect(prefs.get()).toEqual({ ...DEFAULTS, battery: false });
  answer('{"layout":"chat","battery":true}');
  await changed;
  const both = { ...DEFAULTS, layout: 'chat', battery: false };
  expect(prefs.get()).toEqual(both);
  // A single write that holds both, with the user's `battery: false` winning over the stored true.
  expect(written()).toEqual([both]);
  // Once for the change and once for the stored layout that came in after it.
  expect(told).toHaveBeenCalledTimes(2);
});

it('goes on with what shows when nothing can be read', async () => {
  const { prefs, fail, written } = held();
  const changed = prefs.change({ layout: 'chat' });
  fail(new Error('no storage'));
  await changed;
  expect(written()).toEqual([{ ...DEFAULTS, layout: 'chat' }]);
});
