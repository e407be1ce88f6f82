/*
 * Sends messages between two browsers and looks at the notifications that come up on the receiving
 * side. `meet` must run first in each test: it registers both, makes their room and opens the
 * messenger in both pages, where it is then reached as the global `messenger`.
 */
import { expect } from 'vitest';
import type { Backend } from '../local/backend';
import { room } from '../supabase/tests/kit';
import { openMessenger } from './messengerPage';
import { it, type Person } from './world';

/** Two people in a room, each with the messenger on their phone. */
async function meet(backend: Backend, ada: Person, noor: Person) {
  const [from, to] = [await ada.register(), await noor.register()];
  const { id: roomId, member } = await room(backend.db, 'friends', [{ id: from }, { id: to }]);
  expect(await openMessenger(backend, ada)).toBe(true);
  expect(await openMessenger(backend, noor)).toBe(true);
  const write = (words: string) =>
    ada.page.evaluate((message) => messenger.sendMessage(...message), [roomId, member[from] ?? '', words] as const);
  // `from` is Ada's own id, not her member id, since that is what a tap on the notification hands
  // over.
  return { roomId, from, write };
}

it("shows a message on the other one's phone, where a tap opens its room once", async ({ backend, invite }) => {
  const [ada, noor] = [await invite('Ada'), await invite('Noor')];
  const { roomId, from, write } = await meet(backend, ada, noor);
  await write('Dinner?');
  await expect.poll(noor.notifications.shown).toEqual([{ title: 'Ada · Evening', body: 'Dinner?' }]);
  await noor.notifications.tap('Ada · Evening');
  // The list must hold exactly one tap, so a room opened twice would fail here.
  expect(await noor.page.evaluate(() => messenger.taps)).toEqual([{ kind: 'message', roomId, from }]);
  expect(await noor.notifications.shown()).toEqual([]);
  expect(await ada.notifications.shown()).toEqual([]);
});

it('reaches all windows of a browser, however many there are', async ({ backend, invite }) => {
  const [ada, noor] = [await invite('Ada'), await invite('Noor')];
  const { write } = await meet(backend, ada, noor);
  const windows = [noor.page];
  // Seven windows in all, counting the one from `meet`.
  while (windows.length < 7) {
    const window = await noor.page.context().newPage();
    expect(await openMessenger(backend, noor, window)).toBe(true);
    windows.push(window);
  }
  await noor.page.close(); // the one that listened
  await write('Dinner?');
  // Leaves out the closed window. Each of the other six must have the message, and have it once.
  const heard = () => Promise.all(windows.slice(1).map((window) => window.evaluate(() => messenger.shown())));
  await expect.poll(heard).toEqual(windows.slice(1).map(() => ['Dinner?']));
});
