/*
 * Checks how createKeptThread gathers messages during a slow write, using a cache whose writes end
 * only when the test says so.
 */
import { expect, it } from 'vitest';
import { fakeRoom } from './thread.fake';
import { createKeptThread } from './keptThread';

it('writes together what arrives while the phone still writes, but nothing that has gone since', async () => {
  const { room, calls } = fakeRoom();
  const writes: string[][] = [];
  let goOn = () => {};
  const kept = createKeptThread('home', {
    ...calls,
    async upsertCachedMessages(_owner, _roomId, messages) {
      writes.push(messages.map(({ id }) => id));
      await new Promise<void>((resolve) => (goOn = resolve));
    },
  });
  async function written() {
    goOn();
    // The timer fires after the pending promise callbacks, so the next write has begun by then.
    await new Promise((resolve) => setTimeout(resolve));
    return writes.splice(0);
  }

  const messages = Array.from({ length: 5 }, () => room.write());
  const ids = messages.map(({ id }) => id);
  // The first add starts writing at once with one message; the other four wait and go out
  // together.
  for (const message of messages) kept.add([message], messages);
  expect([await written(), await written()]).toEqual([[ids.slice(0, 1), ids.slice(1)], []]);

  for (const message of messages) kept.add([message], messages);
  // Replacing clears the four that wait, so only the write already under way is seen.
  kept.replace([]);
  expect([await written(), await written()]).toEqual([[ids.slice(0, 1)], []]);
});
