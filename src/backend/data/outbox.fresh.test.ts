/*
 * Runs the outbox, the owner and the room hold together over one storage, with module state that
 * starts anew before each test. The owner in memory, or the stored mark where none is set, decides
 * whose items may be stored. An unsent reply goes to a holder of its room, or else a job appends
 * it to the stored list.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import type { ChatOutboxItem } from '@/backend/models/chatOutboxItem';
import { storage } from '@/platform/kept/storage';

const item = (localId: string): ChatOutboxItem => ({ localId, body: 'hello', at: '', state: 'sending' });
const waiting = async () => (await app.loadOutbox('home')).map(({ localId }) => localId);

/** The app as it starts: the phone keeps its storage, the modules forget whose it is. */
async function start() {
  vi.resetModules();
  // After the reset an import would evaluate the storage module again. Handing over this object
  // keeps the tests' spies and direct writes on the one that the outbox uses.
  vi.doMock('@/platform/kept/storage', () => ({ storage }));
  return {
    ...(await import('./outbox')),
    ...(await import('./owner')),
    ...(await import('./roomHold')),
  };
}
let app: Awaited<ReturnType<typeof start>>;

beforeEach(async () => {
  await storage.remove(...(await storage.keys('')));
  app = await start();
});

it("never shows one account's unsent messages to the next", async () => {
  app.setOwner('ada');
  await app.saveOutbox('home', [item('a')]);
  expect(await waiting()).toEqual(['a']);
  app.setOwner('noor');
  expect(await waiting()).toEqual([]);
  app.setOwner('ada');
  expect(await waiting()).toEqual(['a']);

  app.setOwner(null);
  expect(await waiting()).toEqual([]);
  // Without an owner nothing is written and the key is removed, so ada's stored list goes too.
  await app.saveOutbox('home', [item('a')]);
  expect(await storage.keys('')).toEqual([]);
});

it('lets only the user of a start without a mark take over what has no owner', async () => {
  await storage.write('velmora.outbox.home', JSON.stringify([item('old')]));
  app.setOwner('ada');
  expect(await waiting()).toEqual([]);
  app.setOwner('ada', { adoptUntagged: true });
  // For the same user the permission to adopt stays, though this call doesn't pass it; another
  // user ends it.
  app.setOwner('ada'); // as at every renewal of the session
  const adopted = await app.loadOutbox('home');
  expect(adopted).toMatchObject([{ localId: 'old' }]);
  app.setOwner('noor');
  // Loading has tagged the item as ada's, and saving it while noor is the owner leaves that tag.
  await app.saveOutbox('home', adopted); // by a job that began before
  expect(await waiting()).toEqual([]);
  app.setOwner('ada');
  expect(await waiting()).toEqual(['old']);
});

it('counts what the user would lose by signing out', async () => {
  app.setOwner('ada');
  await app.saveOutbox('home', [item('a'), { ...item('b'), discarded: true }]);
  await app.saveOutbox('work', [item('c')]);
  // Two of these three are ada's. Of the messages, a and c count, the discarded b doesn't.
  const moments = ['ada', 'ada', 'noor'].map((owner) => ({ localId: 'm', owner, state: 'failed' }));
  await storage.write('velmora.outbox.moments', JSON.stringify(moments));
  expect(await app.countUnsent()).toEqual({ messages: 2, moments: 2 });
});

it('outlives a phone whose storage fails', async () => {
  app.setOwner('ada');
  await app.saveOutbox('home', [item('a')]);
  const fail = async () => Promise.reject(new Error('disk full'));
  const broken = [
    vi.spyOn(storage, 'read').mockImplementation(fail),
    vi.spyOn(storage, 'write').mockImplementation(fail),
  ];
  expect(await waiting()).toEqual([]);
  expect(await app.readMark()).toBeNull();
  await app.writeMark('ada');
  await app.saveOutbox('home', [item('b')]);
  // Loading, saving and the mark swallow the failure, but here the caller has to learn that the
  // message wasn't kept.
  await expect(app.leaveUnsent('home', 'ada', item('c'))).rejects.toThrow('disk full');
  for (const spy of broken) spy.mockRestore();
  expect(await waiting()).toEqual(['a']);
});

it('leaves an unsent reply to the open thread, or else to the stored list', async () => {
  await app.writeMark('ada');
  await expect(app.leaveUnsent('home', 'noor', item('x'))).rejects.toThrow('not of this user');
  await app.leaveUnsent('home', 'ada', item('a')); // without a screen, so nobody has set the owner
  await app.writeMark(''); // she signs out
  await expect(app.leaveUnsent('home', 'ada', item('x'))).rejects.toThrow('not of this user');
  app.setOwner('ada');
  expect(await waiting()).toEqual(['a']);

  const handed = vi.fn<(item: ChatOutboxItem) => void>();
  const release = app.holdRoom('home', handed);
  await app.leaveUnsent('home', 'ada', item('b'));
  expect(handed.mock.calls).toEqual([[item('b')]]);
  release();
  expect(await waiting()).toEqual(['a']);

  let finish = () => {};
  const job = app.runForRoom('home', async () => {
    await new Promise<void>((resolve) => (finish = resolve));
    await app.saveOutbox('home', []);
  });
  // Whichever finds the room busy waits until it has settled and tries again. An item appended
  // before the job saves its empty list would be lost, and two appends at once could read the same
  // list and keep only one of the items.
  const left = [app.leaveUnsent('home', 'ada', item('c')), app.leaveUnsent('home', 'ada', item('d'))];
  finish();
  await Promise.all([job, ...left]);
  expect(await waiting()).toEqual(['c', 'd']);
});

it('runs one job at a time in a room, and none while it is held', async () => {
  const job = vi.fn<() => Promise<void>>(async () => {});
  const release = app.holdRoom('home', () => {});
  const other = app.holdRoom('home', () => {});
  release();
  release(); // counts once
  expect(await app.runForRoom('home', job)).toBe(false);
  other();
  let fail = () => {};
  const failing = app.runForRoom('home', () => new Promise((_, reject) => (fail = () => reject(new Error('lost')))));
  expect(await app.runForRoom('home', job)).toBe(false);
  expect(await app.runForRoom('away', job)).toBe(true);
  // Asked while the job still runs, because a failed job leaves the room as well. This promise
  // resolves although the caller's own rejects.
  const settled = app.settledRoom('home');
  fail();
  await expect(failing).rejects.toThrow('lost');
  await settled;
  expect(await app.runForRoom('home', job)).toBe(true);
  // Once for away, once for home after the failure; a refused call doesn't start the job.
  expect(job).toHaveBeenCalledTimes(2);
});
