/*
 * Drives the crash queue with a backend that answers on command and a store that is a plain list.
 * Records go from `add` to the store at once and to `send` in batches, and leave both when a batch
 * was taken. Because a send stays open until the test answers it, the tests can look at what
 * happens in between.
 */
import { expect, it, vi } from 'vitest';
import { createCrashQueue } from './crashQueue';
import { type CrashRecord, toCrash } from './crashRecord';

const device = { platform: 'android', version: '1.2.3' };
const crash = (message: string, where = 'test') => toCrash(message, where, false, device);
const messages = (list: readonly CrashRecord[]) => list.map(({ message }) => message);
/**
 * A timer runs after the promise callbacks that are already waiting, so the queue has dealt with
 * an answer by then.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve));

/** A queue whose backend answers when the test says so, over a store that outlives it. */
function phone(stored: unknown[] = []) {
  const sends: { batch: string[]; answer: (error?: Error) => Promise<unknown> }[] = [];
  const disk = { list: stored };
  const queue = createCrashQueue({
    send: (batch) =>
      new Promise((resolve, reject) => {
        const answer = (error?: Error) => (error ? reject(error) : resolve(), settle());
        sends.push({ batch: messages(batch), answer });
      }),
    store: {
      load: () => disk.list,
      // The copy keeps the list as it was when saved, as a disk would.
      save: (list) => void (disk.list = structuredClone(list)),
    },
  });
  // Looks up the newest send at the time of the call, hence `last()()`: the first call finds it,
  // the second answers it.
  return { queue, sends, disk, last: () => sends.at(-1)?.answer ?? (() => Promise.reject(new Error('no send'))) };
}

it('has stored an error when the app ends with it at once, beside what the last run left', async () => {
  const { queue, disk } = phone([crash('why it crashed'), { message: 7 }, null, crash('again', 'here')]);
  queue.add(crash('early'));
  queue.add(crash('again', 'here'));
  // The two stored values without a text message are dropped. The second "again" has the same
  // place and message as the stored one, so it isn't taken twice.
  expect(messages(disk.list as CrashRecord[])).toEqual(['why it crashed', 'again', 'early']);
});

it('tells a failure once a run, also after it was sent, and again under another place', async () => {
  const { queue, last } = phone();
  queue.add(crash('lost'));
  await last()();
  queue.add(crash('lost'));
  expect(queue.pending()).toEqual([]);
  queue.add(crash('lost', 'elsewhere'));
  expect(queue.pending()).toHaveLength(1);
});

it('keeps the newest 20 and sends the oldest ten, one batch at a time, until they were taken', async () => {
  const { queue, sends, disk, last } = phone();
  // The first `add` starts a send with one record, and the others only queue up behind it. Of 25,
  // the last 20 stay: no. 6 to no. 25.
  for (let n = 1; n <= 25; n++) queue.add(crash(`no. ${n}`));
  await last()(new Error('signed out'));
  expect(disk.list).toHaveLength(20);
  const flushed = Promise.all([queue.flush(), queue.flush()]);
  // This makes 21, so no. 6 drops out although it is being sent. What was sent is then removed by
  // record and not by count, or no. 16 would go too.
  queue.add(crash('meanwhile'));
  await last()();
  await flushed;
  expect(sends.map(({ batch }) => batch.length)).toEqual([1, 10]);
  expect(sends.at(-1)?.batch[0]).toBe('no. 6');
  expect(messages(disk.list as CrashRecord[])).toEqual([
    ...Array.from({ length: 10 }, (_, n) => `no. ${n + 16}`),
    'meanwhile',
  ]);
});

it('goes on in memory when the store fails', async () => {
  const broken = () => {
    throw new Error('disk full');
  };
  const send = vi.fn<() => Promise<void>>(async () => {});
  const queue = createCrashQueue({ send, store: { load: broken, save: broken } });
  queue.add(crash('one'));
  // Waits for the send of "one". Otherwise "two" would join the send under way and stay behind.
  await queue.restore();
  queue.add(crash('two'));
  await settle();
  expect(send).toHaveBeenCalledTimes(2);
});
