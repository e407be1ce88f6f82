/*
 * Takes a watch of the page's own address through going offline and coming back, by faking
 * `navigator.onLine` and sending the window's events by hand.
 */
import { expect, it, vi } from 'vitest';
import { network } from './network';
import type { NetworkInfo } from './network.types';

it('follows the browser offline and back', async () => {
  const told: NetworkInfo[] = [];
  const release = network.watch(location.href, (info) => told.push(info));
  await vi.waitFor(() => expect(told.at(-1)).toEqual({ connected: true, reachable: true }), 10_000);
  const onLine = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  dispatchEvent(new Event('offline'));
  expect(told.at(-1)).toEqual({ connected: false, reachable: false });
  // Must come before the event, whose handler reads `navigator.onLine` again.
  onLine.mockRestore();
  dispatchEvent(new Event('online'));
  await vi.waitFor(() => expect(told.at(-1)).toEqual({ connected: true, reachable: true }), 10_000);
  release();
});
