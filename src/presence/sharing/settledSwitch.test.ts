/*
 * Checks a switch store that shows presses at once while their writes are still on the way. A fake
 * line holds each request until the test answers it by number, so replies can come late, fail or
 * change places. What is shown and what was sent are then compared after each step.
 */
import { expect, it } from 'vitest';
import { createSettledSwitch } from './settledSwitch';

type Layers = { place: boolean; exact: boolean };

/** A line on which every answer waits until it is let through. */
function open() {
  // Filled in step with answers, so the position of a request here is the number that answers it.
  const sent: string[] = [];
  const answers: { done(value?: unknown): void; fail(): void }[] = [];
  const ask = <T>(what: string) =>
    new Promise<T>((resolve, reject) => {
      sent.push(what);
      answers.push({ done: (value) => resolve(value as T), fail: () => reject(new Error('offline')) });
    });
  const layers = createSettledSwitch<Layers>({ place: false, exact: false }, () => ask('read'));
  // A failed change ends as its message instead of an error, so presses that nobody awaits don't
  // break the run.
  const press = (key: keyof Layers, on: boolean) =>
    layers
      .change(
        key,
        (value) => ({ ...value, [key]: on }),
        () => ask(`${key} ${on}`),
      )
      .catch((error: Error) => error.message);
  const answer = async (i: number, value?: unknown) => {
    answers[i]?.done(value);
    await settle();
  };
  const fail = async (i: number) => {
    answers[i]?.fail();
    await settle();
  };
  return { ...layers, sent, press, answer, fail };
}

/**
 * A timer fires only after the promise callbacks already waiting, so the store has handled an
 * answer by the time this resolves.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve));

it('sends the second press on a switch after the first, so that the last one decides', async () => {
  const { shown, sent, press, answer } = open();
  void press('exact', true);
  void press('exact', false);
  void press('place', true);
  await settle();
  expect(sent).toEqual(['exact true', 'place true']); // another switch need not wait
  expect(shown.get()).toEqual({ place: true, exact: false });
  await answer(0);
  // Sent only now: the second press on the same switch waited for the answer to the first.
  expect(sent[2]).toBe('exact false');
  expect(shown.get()).toEqual({ place: true, exact: false });
});

it('takes back only what has failed', async () => {
  const { shown, press, answer, fail } = open();
  const first = press('exact', true);
  void press('exact', false);
  void press('place', true);
  await settle();
  await fail(0);
  expect(await first).toBe('offline');
  // The failed press had set exact to true, but the later press still stands and keeps it false.
  expect(shown.get()).toEqual({ place: true, exact: false });
  await fail(1);
  await answer(2);
  // With both presses on exact failed, it is back at its starting value, and the failure of the
  // press on place takes back only that.
  expect(shown.get()).toEqual({ place: false, exact: false });
});

it('reads again what may be older than a write, and keeps what is not written yet', async () => {
  const { shown, sent, press, answer, refresh } = open();
  void refresh();
  void press('exact', true);
  await settle();
  await answer(1);
  // This read began before the write and says exact is false. It is not shown, not even its place,
  // and a new read goes out.
  await answer(0, { place: true, exact: false });
  expect(shown.get()).toEqual({ place: false, exact: true });
  void press('place', false);
  await settle();
  expect(sent).toEqual(['read', 'exact true', 'read', 'place false']);
  await answer(2, { place: true, exact: true });
  // The fresh read says place is true, but the press on place has no answer yet and is laid over
  // it.
  expect(shown.get()).toEqual({ place: false, exact: true });
});

it('counts the later of two reads', async () => {
  const { shown, answer, refresh } = open();
  void refresh();
  void refresh();
  await answer(1, { place: true, exact: true });
  // The first read is answered last, and its older values must not replace those of the second.
  await answer(0, { place: false, exact: false });
  expect(shown.get()).toEqual({ place: true, exact: true });
});
