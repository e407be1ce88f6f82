/*
 * Runs `keepAwake` on fake time, with a mocked library and a call that turn the same switch. The
 * mock touches the switch only when its tags go from none to one or back, while `call` writes it
 * directly and leaves the tags alone. So a tag can be held while the screen is off.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { callSound } from '../sound/callSound';
import { keepAwake } from './keepAwake.ts';

/** The phone's switch, as its library and its calls turn it. */
const screen = vi.hoisted(() => ({ isOn: false, tags: new Set<string>() }));

vi.mock('expo-keep-awake', () => ({
  async activateKeepAwakeAsync(tag: string) {
    if (screen.tags.size === 0) screen.isOn = true;
    screen.tags.add(tag);
  },
  async deactivateKeepAwake(tag: string) {
    if (screen.tags.delete(tag) && screen.tags.size === 0) screen.isOn = false;
  },
}));

function call(isOn: boolean) {
  callSound.set(isOn ? Date.now() : null);
  screen.isOn = isOn;
}
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it('keeps the screen on until the last one lets go', async () => {
  const [note, game] = [keepAwake(), keepAwake()];
  await pass(0);
  note();
  // The same hold again: of two holds, one must still count.
  note();
  await pass(0);
  expect(screen.isOn).toBe(true);
  game();
  await pass(60_000);
  expect(screen.isOn).toBe(false);
});

it('takes the screen over from a call that ends, and never turns it off for one that runs', async () => {
  const game = keepAwake();
  await pass(0);
  call(true);
  const note = keepAwake();
  note();
  await pass(60_000);
  expect(screen.isOn).toBe(true);
  call(false);
  // Time for one more turn of the interval that `game` started.
  await pass(10_000);
  expect(screen.isOn).toBe(true);

  call(true);
  game();
  await pass(60_000);
  expect(screen.isOn).toBe(true);
  call(false);
  await pass(60_000);
  expect(screen.isOn).toBe(false);
});
