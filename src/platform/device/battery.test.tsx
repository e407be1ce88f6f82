/*
 * Checks the browser's battery against its real manager, sending the change events by hand to one
 * kept and one released listener.
 */
import { expect, it, vi } from 'vitest';
import { battery } from './battery';

it('tells the level and its changes, until released', async () => {
  const { getBattery } = navigator as unknown as { getBattery(): Promise<EventTarget> };
  const manager = await getBattery.call(navigator);
  expect(await battery.level()).toBeGreaterThan(0);
  const [kept, released] = [vi.fn<() => void>(), vi.fn<() => void>()];
  const release = battery.onLevel(kept);
  battery.onLevel(released)(); // before the browser has answered
  // The listener is added only once the browser answers; waiting for a level lets that happen
  // before the event is sent.
  await battery.level();
  manager.dispatchEvent(new Event('levelchange'));
  release();
  manager.dispatchEvent(new Event('levelchange'));
  expect(kept).toHaveBeenCalledOnce();
  expect(released).not.toHaveBeenCalled();
});
