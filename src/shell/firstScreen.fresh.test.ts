/*
 * Checks which paths count as a first screen, that its mark reaches a listener at most once, and
 * when the veil may lift.
 */
import { expect, it, vi } from 'vitest';

it('tells once that the first real screen stands, whoever asked before or asks later', async () => {
  // Whether the mark was set is module state, so the registry is emptied for the test to begin
  // unmarked.
  vi.resetModules();
  const { isFirstScreen } = await import('./firstScreen');
  const { markFirstScreen, onFirstScreen } = await import('@/firstScreen');
  expect(['/welcome', '', '/', null, 3].map(isFirstScreen)).toEqual([true, false, false, false, false]);
  const [early, released, late] = [vi.fn<() => void>(), vi.fn<() => void>(), vi.fn<() => void>()];
  // The same function registers twice and still counts one call, even after two marks.
  for (const listener of [early, early]) onFirstScreen(listener);
  onFirstScreen(released)();
  markFirstScreen();
  markFirstScreen();
  // Registered after the mark, so it is called at once, and releasing it takes nothing back.
  onFirstScreen(late)();
  expect([early, released, late].map((listener) => listener.mock.calls.length)).toEqual([1, 0, 1]);
});

it('holds the veil until its mark is done, and then no longer than four seconds', async () => {
  const { veilMayLift } = await import('./firstScreen');
  expect(veilMayLift({ markDone: false, shown: true, heldMs: 9000 })).toBe(false);
  expect(veilMayLift({ markDone: true, shown: false, heldMs: 3999 })).toBe(false);
  expect(veilMayLift({ markDone: true, shown: false, heldMs: 4000 })).toBe(true);
  expect(veilMayLift({ markDone: true, shown: true, heldMs: 0 })).toBe(true);
});
