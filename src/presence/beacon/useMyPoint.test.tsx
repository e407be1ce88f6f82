/*
 * Mounts `useMyPoint` with the phone's permission and location calls replaced, and follows what it
 * draws: nothing without the permission, then the last known place, then a newer one once the
 * ledger is stale. Only the interval functions are faked, so promises still settle by themselves
 * inside `act`.
 */
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { location } from '@/platform/place/location';
import { permissions } from '@/platform/device/permissions';
import { markLedgerStale } from '@/rooms/ledger/staleLedgers';
import { useMyPoint } from './useMyPoint';

beforeEach(() => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

it('keeps the last point that the phone knew, and never asks for the permission', async () => {
  const mayLocate = vi.spyOn(permissions, 'read').mockResolvedValue({ granted: false, mayAsk: true });
  const asked = vi.spyOn(permissions, 'ask');
  // Null is the standing answer; each `mockResolvedValueOnce` below replaces it for a single look.
  const known = vi.spyOn(location, 'lastKnown').mockResolvedValue(null);
  const frame = document.createElement('div');
  const root = createRoot(frame);
  const View = () => JSON.stringify(useMyPoint());
  // As long as the hook's renewal interval, so each call sets off one more look.
  const nextLook = () => act(async () => void vi.advanceTimersByTime(30_000));

  await act(async () => root.render(<View />));
  expect(known).not.toHaveBeenCalled();
  mayLocate.mockResolvedValue({ granted: true, mayAsk: false });
  known.mockResolvedValueOnce({ latitude: 52.52, longitude: 13.4, at: 0, accuracy: 10, speed: null, heading: null });
  await nextLook();
  // This look finds null, which is not passed on, so the earlier point stays.
  await nextLook();
  expect(known.mock.calls).toEqual([[300_000], [300_000]]);
  expect(frame.textContent).toBe('{"lat":52.52,"lng":13.4}');
  known.mockResolvedValueOnce({ latitude: 48, longitude: 13.4, at: 0, accuracy: 10, speed: null, heading: null });
  // No time passes here: the stale ledger alone sets off the look.
  await act(async () => markLedgerStale()); // as the beacon does once it has found the place
  expect(frame.textContent).toBe('{"lat":48,"lng":13.4}');
  expect(asked).not.toHaveBeenCalled();
  await act(async () => root.unmount());
});
