/*
 * Drives the device list store with fake backend calls, so no network is needed. One helper builds
 * the list from harmless defaults, each test overrides the calls it cares about, and the checks
 * look at the store's state after a read or a sign-out. Where timing matters, the tests hold
 * promises open and settle them by hand, which makes overlapping calls come out in the same order
 * on every run.
 */
import { expect, it, vi } from 'vitest';
import { ALL_OTHERS, createDeviceList, type DeviceCalls } from './deviceList';
import type { DeviceSession } from './deviceSession';

const phone = (sessionId: string, model: string | null = sessionId): DeviceSession => ({
  sessionId,
  model,
  variant: null,
  appVersion: null,
  signedInAt: '',
  lastActiveAt: null,
  isCurrent: false,
});

/**
 * A TypeError with this message is how Chrome's fetch rejects when no request gets through. Its
 * row below expects the offline sentence, not the fallback that an ordinary Error gets.
 */
const offline = new TypeError('Failed to fetch');

/**
 * The overrides are spread last, so they win. The mock handed back is the default one: in a test
 * that overrides myDevices it is never called and counts nothing.
 */
function listOf(calls: Partial<DeviceCalls>) {
  const myDevices = vi.fn<DeviceCalls['myDevices']>(async () => []);
  const list = createDeviceList({ myDevices, endSession: async () => true, endOtherSessions: async () => 0, ...calls });
  return { ...list, myDevices };
}

it('keeps the newest answer when an older one comes late, and the last list when a read fails', async () => {
  // Each read adds its resolver here before its first await, so the index is the order of the
  // calls: 0 and 1 overlap, 2 fails, 3 is the last.
  const answers: ((devices: DeviceSession[] | Promise<never>) => void)[] = [];
  const { state, read } = listOf({ myDevices: () => new Promise((resolve) => answers.push(resolve)) });
  const reads = [read(), read()];
  // The second read is answered first. When the first one's answer arrives it holds number 1 while
  // the latest is 2, so it is dropped.
  answers[1]?.([phone('new')]);
  answers[0]?.([phone('old')]);
  await Promise.all(reads);
  expect(state.get()).toMatchObject({ devices: [phone('new')], listError: null });

  const failing = read();
  // Resolving with a rejected promise makes the pending call reject.
  answers[2]?.(Promise.reject(new Error('row_broken')));
  await failing;
  expect(state.get()).toMatchObject({
    devices: [phone('new')],
    listError: 'The list could not be read. Try again.',
  });

  const again = read();
  answers[3]?.([]);
  await again;
  expect(state.get()).toMatchObject({ devices: [], listError: null });
});

it.each<[answer: boolean | Error, outcome: string]>([
  [true, 'A phone with no name yet is signed out.'],
  [false, 'That phone was already signed out.'],
  [offline, "You're offline. Check your connection and try again."],
  [new Error('session_broken'), 'That phone could not be signed out. Try again.'],
])('tells how signing out one phone went: %s', async (answer, outcome) => {
  const { state, signOut, myDevices } = listOf({
    endSession: async () => {
      if (answer instanceof Error) throw answer;
      return answer;
    },
  });
  // With no model the title falls back to "A phone with no name yet", which the first row expects.
  await signOut(phone('1', null));
  expect(state.get()).toMatchObject({ outcome, ending: null });
  // The list is read again after every outcome in the table, failures included.
  expect(myDevices).toHaveBeenCalledTimes(1);
});

it.each<[count: number, outcome: string]>([
  [0, '0 phones are signed out.'],
  [1, '1 phone is signed out.'],
  [2, '2 phones are signed out.'],
])('counts the other phones that it signed out: %s', async (count, outcome) => {
  const { state, signOutOthers } = listOf({ endOtherSessions: async () => count });
  await signOutOthers();
  expect(state.get()).toMatchObject({ outcome, ending: null });
});

it('signs out one thing at a time', async () => {
  let answer = (_isEnded: boolean) => {};
  const endOtherSessions = vi.fn<DeviceCalls['endOtherSessions']>(async () => 1);
  const { state, signOut, signOutOthers } = listOf({
    endSession: () => new Promise((resolve) => (answer = resolve)),
    endOtherSessions,
  });
  // Not awaited on purpose. It runs up to the open endSession call, so ending is already '1' and
  // answer is the real resolver when the next line tries the other sign-out.
  const first = signOut(phone('1'));
  await signOutOthers();
  expect(state.get().ending).toBe('1');
  expect(endOtherSessions).not.toHaveBeenCalled();
  answer(true);
  await first;
  const second = signOutOthers();
  // Checked before awaiting: starting the second sign-out has already cleared the first one's
  // outcome.
  expect(state.get()).toMatchObject({ ending: ALL_OTHERS, outcome: null });
  await second;
});
