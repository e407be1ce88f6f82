/*
 * Runs the phone's battery code against a scripted level and checks that its listener hears only
 * real changes.
 */
import { setImmediate as settled } from 'node:timers/promises';
import { expect, it, vi } from 'vitest';
import { battery } from './battery.ts';

const phone = vi.hoisted(() => ({ level: 0.5, read: () => {} }));

vi.mock('expo-battery', () => ({
  isLowPowerModeEnabledAsync: null,
  getBatteryLevelAsync: async () => phone.level,
  addBatteryStateListener(listener: () => void) {
    phone.read = listener;
    return { remove: () => (phone.read = () => {}) };
  },
}));

it('tells of every change of the level, and of no other reading', async () => {
  const changed = vi.fn<() => void>();
  const release = battery.onLevel(changed);
  // The look made by onLevel itself only notes 0.5, so the two calls come from 0.49 and 0.48;
  // repeated readings stay silent.
  for (const level of [0.5, 0.5, 0.49, 0.49, 0.48]) {
    phone.level = level;
    phone.read();
    await settled();
  }
  expect(changed).toHaveBeenCalledTimes(2);
  phone.level = 0.4;
  phone.read();
  // The release comes while a reading of 0.4 is still under way, and that reading must not call
  // back.
  release();
  await settled();
  expect(changed).toHaveBeenCalledTimes(2);
});
