/*
 * Times the merge of one new message into a window of 10,000, with a single filter over the same
 * window as the measure of one plain pass.
 */
import { randomUUID } from 'node:crypto';
import { toMessage } from '../../src/backend/models/message';
import { mergeMessages } from '../../src/backend/models/messageOrder';
import type { Measure } from '../run';
import { medianOf } from '../timing';

const WINDOW = 10_000;
const START = Date.UTC(2026, 0, 1);

/** What each arrival costs in a long chat. */
export const measure: Measure = async (add) => {
  let count = 0;
  function nextMessage() {
    // Messages lie a minute apart. The ending .000Z becomes .000456+00:00, the form with
    // microseconds and an offset in which Postgres gives a time.
    const createdAt = new Date(START + count++ * 60_000).toISOString().replace('Z', '456+00:00');
    return toMessage({ id: randomUUID(), body: `Message ${count}`, created_at: createdAt });
  }
  let window = mergeMessages([], Array.from({ length: WINDOW }, nextMessage));
  const arrivals = Array.from({ length: 1000 }, nextMessage);

  const theirs = await medianOf(500, async () => {
    const { id } = window[WINDOW / 2] ?? nextMessage();
    return window.filter((message) => message.id !== id);
  });
  const ours = await medianOf(500, async () => {
    // The result becomes the window, so each arrival, newer than all before it, meets the state
    // that the last one left.
    window = mergeMessages(window, arrivals.splice(0, 1));
  });
  add({ name: 'A message merged into 10,000', ours, against: 'a filter over them', theirs, unit: 'ms' });
};
