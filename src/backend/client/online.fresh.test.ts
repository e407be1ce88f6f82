/*
 * Checks how network reports become online, offline or unknown, and when a return is announced.
 * The mock keeps the listener, so `tell` can play the phone's reports. Module state lasts through
 * the file, so the order of steps counts.
 */
import { expect, it, vi } from 'vitest';
import type { NetworkInfo } from '@/platform/device/network.types';
import { isOnline, onBackOnline, onlineOf } from './online';

const phone = vi.hoisted(() => ({ tell: (() => {}) as (info: NetworkInfo) => void, watched: [] as string[] }));
vi.mock('@/platform/device/network', () => ({
  network: {
    watch(probe: string, listener: typeof phone.tell) {
      phone.watched.push(probe);
      phone.tell = listener;
    },
  },
}));

it.each([
  [null, null],
  [{ connected: true, reachable: null }, true],
  [{ connected: true, reachable: false }, false],
  [{ connected: false, reachable: null }, false],
  [{ connected: null, reachable: null }, null],
])('%o is %s', (info, online) => {
  expect(onlineOf(info)).toBe(online);
});

it('calls whoever waits once for every return, but not for the first word of a run', () => {
  const back = vi.fn<() => void>();
  const release = onBackOnline(back);
  // Asking starts the watch but invents no answer: it stays null until the phone reports.
  expect(isOnline()).toBeNull();
  const tell = (connected: boolean, reachable: boolean | null = connected) => phone.tell({ connected, reachable });
  tell(true);
  expect(back).not.toHaveBeenCalled();
  tell(false);
  // Going from false to true is the return. The next report is true again and must not count as
  // another.
  tell(true, null);
  tell(true);
  expect(back).toHaveBeenCalledTimes(1);
  release();
  tell(true, false);
  expect(isOnline()).toBe(false);
  tell(true);
  expect(back).toHaveBeenCalledTimes(1);
  // Several questions and a subscription have shared one watch.
  expect(phone.watched).toHaveLength(1);
});
