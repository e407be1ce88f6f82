/*
 * Holds calls between browser pages and checks what each side sees, hears and reports. All tests
 * but the last run on the bare caller page, where a call is driven through the global caller and
 * read back by the small helpers at the top. The last one opens the app itself and presses its
 * buttons. What depends on the other side is mostly polled, since it arrives over the network a
 * little later. People must share a room before anybody dials, which meetToCall and meet see to.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import type { CallTarget } from '@/calls/callTarget';
import { meetToCall, openCaller } from './callerPage';
import { meet, press } from './chatPage';
import { changingNetwork } from './network';
import { startRelay } from './relay';
import { it } from './world';

const phase = (page: Page) => page.evaluate(() => caller.phase());
const heard = (page: Page) => page.evaluate(() => caller.heard());
/**
 * Sorted, so that the expected lists don't depend on the order in which people were linked.
 */
const others = (page: Page) => page.evaluate(() => caller.others().toSorted());
const sounds = (page: Page) => page.evaluate(() => caller.calls.incoming.get() !== null);
const dial = (page: Page, whom: CallTarget) => page.evaluate((target) => caller.calls.dial(target, 'audio'), whom);
const accept = (page: Page) => page.evaluate(() => caller.calls.accept());

/** Whether pictures of somebody keep coming. */
async function sees(page: Page, name: string): Promise<boolean> {
  // Asking for the count also attaches the stream to a video element and plays it, so the first
  // call is what sets the counter going.
  const count = () => page.evaluate((who) => caller.pictures()[who] ?? 0, name);
  const before = await count();
  await page.waitForTimeout(500);
  // With 10 frames before, 12 after half a second is still a no and 13 is a yes. A picture that
  // stands still keeps its total and so counts as not seen.
  return (await count()) > before + 2;
}

it('lets two people talk, and show themselves as they like', async ({ backend, invite }) => {
  const [ada, noor] = [await invite('Ada'), await invite('Noor')];
  const { id, ids } = await meetToCall(backend, 'direct', [ada, noor]);
  const checks = await ada.page.evaluate(() => caller.checks());
  expect(checks.map(({ ok }) => ok)).toEqual([true, true]);
  expect(await dial(ada.page, { id, name: 'Noor', toUser: ids[1] })).toBe('ringing');
  await expect.poll(() => sounds(noor.page)).toBe(true);
  expect(await accept(noor.page)).toBe('connected');
  await expect.poll(() => heard(ada.page)).toEqual(['Noor']);
  await expect.poll(() => heard(noor.page)).toEqual(['Ada']);

  for (const [from, to] of [
    [ada, noor],
    [noor, ada],
  ] as const) {
    expect(await from.page.evaluate(() => caller.calls.setCamera(true))).toBe(true);
    await expect.poll(() => sees(to.page, from.name)).toBe(true);
  }
  // Turned off on one side alone: Noor must lose Ada's picture while Ada goes on seeing Noor's.
  await ada.page.evaluate(() => caller.calls.setCamera(false));
  await expect.poll(() => sees(noor.page, 'Ada')).toBe(false);
  expect(await sees(ada.page, 'Noor')).toBe(true);

  await ada.page.evaluate(() => caller.calls.end('hung-up'));
  await expect.poll(() => phase(noor.page)).toBe(null);
  const lines = () =>
    backend.db.query('select call_outcome, call_seconds from messages where constellation_id = $1', [id]);
  // Exactly one row may exist for the call, so a line written by both sides would fail here too.
  await expect
    .poll(async () => (await lines()).rows)
    .toEqual([{ call_outcome: 'completed', call_seconds: expect.any(Number) }]);
});

it('shows who calls while it still rings, over a relay alone', async ({ backend, invite }) => {
  const [ada, noor] = [await invite('Ada'), await invite('Noor')];
  // Set up on both pages before meetToCall loads the caller page in them.
  const stop = await startRelay(ada.page, noor.page);
  const { id, ids } = await meetToCall(backend, 'direct', [ada, noor]);
  const target = { id, name: 'Noor', toUser: ids[1] };
  expect(await ada.page.evaluate((whom) => caller.calls.dial(whom, 'video'), target)).toBe('ringing');
  // 'preview' is the name under which pictures() counts the stream of whoever rings, so frames
  // come before Noor has accepted. Ada's phase is still 'signalling' at that point.
  await expect.poll(() => sees(noor.page, 'preview')).toBe(true);
  expect(await ada.page.evaluate(() => caller.phase())).toBe('signalling');
  expect(await accept(noor.page)).toBe('connected');
  await expect.poll(() => sees(ada.page, 'Noor')).toBe(true);
  await expect.poll(() => sees(noor.page, 'Ada')).toBe(true);
  expect(await noor.page.evaluate(() => caller.calls.preview.get())).toBe(null);
  stop();
});

it('rings in all windows of somebody, and talks in one', async ({ backend, invite }) => {
  const [ada, noor] = [await invite('Ada'), await invite('Noor')];
  const { id, ids } = await meetToCall(backend, 'direct', [ada, noor]);
  // A page of the same browser context, signed in as the same person, while the first window stays
  // open.
  const second = await openCaller(backend, noor, await noor.page.context().newPage());
  const windows = [noor.page, second];
  const target = { id, name: 'Noor', toUser: ids[1] };
  const ring = async () => {
    expect(await dial(ada.page, target)).toBe('ringing');
    await expect.poll(() => Promise.all(windows.map(sounds))).toEqual([true, true]);
  };
  await ring();
  await noor.page.evaluate(() => caller.calls.decline());
  await expect.poll(() => Promise.all(windows.map(sounds))).toEqual([false, false]);
  // The call was declined in the other window, and this one must not log it as well.
  expect(await second.evaluate(() => caller.calls.log.get())).toEqual([]);

  await ring();
  // Both windows accept at once and either may win, so the two answers are left unchecked and just
  // the phases are compared. toSorted compares null as the text 'null', which puts it after
  // 'connected' whichever window won.
  await Promise.all(windows.map(accept));
  const phases = async () => (await Promise.all(windows.map(phase))).toSorted();
  await expect.poll(phases).toEqual(['connected', null]);
  await expect.poll(() => others(ada.page)).toEqual(['Noor']);
});

it('keeps a circle together: who is put out hears nothing more, who comes back is heard', async ({
  backend,
  invite,
}) => {
  const people = [await invite('Ada'), await invite('Noor'), await invite('Sam')] as const;
  const [ada, noor, sam] = people;
  const { id, ids, member } = await meetToCall(backend, 'friends', [...people]);
  // Takes positions in people, not ids: circleOf(1, 2) names Noor and Sam, the two whom Ada rings.
  const circleOf = (...names: number[]): CallTarget => ({
    id,
    name: 'Evening',
    group: true,
    people: names.map((at) => ({ userId: ids[at] ?? '', name: people[at]?.name ?? '' })),
  });
  expect(await dial(ada.page, circleOf(1, 2))).toBe('ringing');
  for (const { page } of [noor, sam]) {
    await expect.poll(() => sounds(page)).toBe(true);
    expect(await accept(page)).toBe('connected');
  }
  const circle = () => Promise.all(people.map(({ page }) => others(page)));
  // One row for each person, in the order of people: the first is whom Ada is linked with, the
  // last whom Sam is.
  await expect.poll(circle).toEqual([
    ['Noor', 'Sam'],
    ['Ada', 'Sam'],
    ['Ada', 'Noor'],
  ]);

  // Loading the page anew drops her running call with all its state. Her row is empty until she is
  // linked again, so the next poll can't pass on the old links.
  await openCaller(backend, noor);
  await dial(noor.page, circleOf(0, 2));
  await expect.poll(circle).toEqual([
    ['Noor', 'Sam'],
    ['Ada', 'Sam'],
    ['Ada', 'Noor'],
  ]);

  const { error } = await ada.client.rpc('remove_member', { p_member: member[ids[2] ?? ''] });
  expect(error).toBeNull();
  await expect.poll(circle).toEqual([['Noor'], ['Ada'], []]);
});

it('goes on after the network has changed', async ({ backend, invite }) => {
  const [ada, noor] = [await invite('Ada'), await invite('Noor')];
  const { id, ids } = await meetToCall(backend, 'direct', [ada, noor]);
  const network = await changingNetwork(backend.url);
  // Opens Ada's page a second time, now with the changeable network as the address of her backend.
  // Noor's page keeps the direct one, so the change strikes one side.
  await openCaller({ url: network.url, anonKey: backend.anonKey }, ada);
  await dial(noor.page, { id, name: 'Ada', toUser: ids[0] });
  await expect.poll(() => sounds(ada.page)).toBe(true);
  await accept(ada.page);
  await expect.poll(() => others(ada.page)).toEqual(['Noor']);

  // The network changes before the page is told, so the app reacts to a change that has already
  // happened.
  network.change();
  await ada.page.evaluate(() => caller.networkChanged());
  await noor.page.evaluate(() => caller.calls.setCamera(true));
  // What is said now reaches her only over a new connection.
  await expect
    .poll(async () => {
      // Repeated in every round, so that a round after the reconnect sends it again should an
      // earlier one have been lost.
      await noor.page.evaluate(() => caller.calls.setCamera(true));
      return ada.page.evaluate(() => caller.calls.state.get()?.peers[0]?.cameraOn);
    })
    .toBe(true);
  expect(await phase(ada.page)).toBe('connected');
  network.close();
});

it('rings on every screen of the app, and on behind other pages', async ({ backend, invite }) => {
  const [ada, noor] = [await invite('Ada'), await invite('Noor')];
  const { id } = await meet(backend, 'direct', [ada, noor]);
  // An init script runs at each later page load, before the page's own code, so it has to be added
  // before the goto below. It wraps AudioContext to keep hold of each one the app makes.
  await noor.page.addInitScript(() => {
    const loudspeakers: AudioContext[] = [];
    const Plain = AudioContext;
    globalThis.AudioContext = class extends Plain {
      constructor() {
        super();
        loudspeakers.push(this);
      }
    };
    // Any context not yet closed counts as sounding, even a suspended one. The ringing is
    // therefore over once the app has closed them all.
    Object.assign(globalThis, { sounds: () => loudspeakers.some(({ state }) => state !== 'closed') });
  });
  // Passed as text because in this file the name sounds means the helper above, while in the page
  // it is the function from the init script.
  const rings = () => noor.page.evaluate('sounds()');
  await Promise.all([ada.page.goto(`/thread/${id}`), noor.page.goto('/you-profile')]);
  await press(ada.page, /^(Call|Voice call|Audio call)/);
  await ada.page.waitForURL('**/call/audio');
  await noor.page.waitForURL('**/call/ringing');
  expect(await rings()).toBe(true);
  await noor.page.evaluate(() => {
    // An own property on document hides the browser's read-only one. It is set before the event
    // goes out, so that listeners already read 'hidden'.
    Object.defineProperty(document, 'visibilityState', { value: 'hidden', configurable: true });
    document.dispatchEvent(new Event('visibilitychange'));
  });
  expect(await rings()).toBe(true);
  await press(ada.page, /^(End|Hang up)/);
  await expect.poll(rings).toBe(false);
});
