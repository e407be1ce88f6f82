/*
 * Checks ticks together with a real reading, against one item whose server is played by `open`.
 * Reads and stores wait in one queue, in the order they were asked, and `answer(n)` lets the nth
 * of them through. `shown` works out the tick from the reading and the marks, as the list on the
 * screen does.
 */
import { expect, it } from 'vitest';
import { createReading } from '@/rooms/reading';
import { createTicks, isDone } from './ticks';

/** One item on a server whose answers come when the test says so. */
function open() {
  let doneAt: Date | null = null;
  const answers: (() => void)[] = [];
  const stored: boolean[] = [];
  const onAnswer = <T>(answer: () => T) =>
    new Promise<T>((resolve, reject) => {
      answers.push(() => {
        try {
          resolve(answer());
        } catch (error) {
          reject(error as Error);
        }
      });
    });
  const reading = createReading(() => {
    // Taken when the question is asked, so a press made later doesn't change an answer already on
    // its way.
    const now = { id: 'leeks', doneAt };
    return onAnswer(() => now);
  }, 'lists.read');
  const ticks = createTicks(reading.turns);
  return {
    /** What the screen shows. */
    shown() {
      const { answer = { id: 'leeks', doneAt: null }, turn } = reading.state.get();
      return isDone(answer, ticks.marks.get(), turn);
    },
    read: () => void reading.load(),
    stored: () => stored,
    press(done: boolean, refusal?: Error) {
      // A refused press leaves the server's item as it was.
      if (!refusal) doneAt = done ? new Date() : null;
      const store = () => {
        stored.push(done);
        return onAnswer(() => {
          if (refusal) throw refusal;
        });
      };
      return ticks.tick('leeks', done, store).catch(() => {});
    },
    async answer(nth: number) {
      // The first wait lets a store that is due get into the queue, the second lets its outcome
      // reach the marks. With -1 there is nothing to answer, so it only waits.
      await new Promise((asked) => setTimeout(asked));
      answers[nth]?.();
      await new Promise((done) => setTimeout(done));
    },
  };
}

it('keeps a tick on the screen through answers from before it', async () => {
  const { shown, read, press, answer } = open();
  read();
  const pressed = press(true);
  expect(shown()).toBe(true);
  await answer(0); // from before the press
  expect(shown()).toBe(true);
  read(); // while the tick is on its way
  // The queue holds the first read at 0, the store of the tick at 1 and the read made meanwhile at
  // 2.
  await answer(1);
  await pressed;
  await answer(2);
  expect(shown()).toBe(true);
  read();
  void press(false);
  await answer(3); // ticked, as it was before this press
  expect(shown()).toBe(false);
});

it('stores quick presses in their order', async () => {
  const { shown, read, press, answer, stored } = open();
  void press(true);
  void press(false);
  await answer(-1);
  expect(stored()).toEqual([true]); // the second waits for the first
  await answer(0);
  expect(stored()).toEqual([true, false]);
  read();
  expect(shown()).toBe(false);
});

it('takes back what could not be stored', async () => {
  const { shown, press, answer } = open();
  void press(true, new Error('offline'));
  expect(shown()).toBe(true);
  // The refusal sets the mark's `until` to -1, so it no longer counts and the item shows unticked
  // again.
  await answer(0);
  expect(shown()).toBe(false);
});
