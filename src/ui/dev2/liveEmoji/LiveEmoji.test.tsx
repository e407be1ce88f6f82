/*
 * Runs `LiveEmoji` in a real browser and reads from the `src` of its image what it shows: a
 * `blob:` address while it plays, the `fire-still` file while it rests. `show` puts the component
 * up and returns what takes it down again, which `afterEach` calls through `release`.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { preferMotion } from '@/testing/motion';
import { show } from '@/testing/stage';
import { LiveEmoji } from './LiveEmoji';

let release = () => {};
const onPress = vi.fn<() => void>();

// Only the two calls that `useOneLoop` measures its loop with are faked, so a test moves that time
// by hand.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));
afterEach(async () => {
  release();
  vi.useRealTimers();
  vi.restoreAllMocks();
  onPress.mockClear();
  await preferMotion('no-preference');
});

const emoji = page.getByRole('button', { name: 'Fire' });
/**
 * Read afresh at each poll, and as a list, so a second image beside the first would fail the
 * comparison too.
 */
const addresses = () => Array.from(emoji.element().querySelectorAll('img'), ({ src }) => src);
const isStill = () => expect.poll(addresses).toEqual([expect.stringContaining('fire-still')]);

/** The address of what plays now, once it is another one than the last. */
async function playing(last?: string) {
  await expect.poll(addresses).toEqual([expect.stringMatching(/^blob:/)]);
  // Without `last` this compares with `[undefined]`, which no address equals, so the first call
  // passes at once.
  await expect.poll(addresses).not.toEqual([last]);
  return addresses()[0] ?? '';
}

it('plays one loop for each tap, each from an address of its own that goes with it', async () => {
  const released = vi.spyOn(URL, 'revokeObjectURL');
  release = show(<LiveEmoji name="fire" playing={false} playOnPress onPress={onPress} />);
  await expect.element(emoji).toBeVisible();
  await isStill();

  await emoji.click();
  const first = await playing();
  vi.advanceTimersByTime(1500);
  await emoji.click(); // begins again, and has its whole time
  const second = await playing(first);
  expect(released).toHaveBeenCalledWith(first);
  // Now 3000 ms after the first tap, whose own loop would have ended at 2000. The second is still
  // showing, so the tap did put the end off; 500 ms more complete its 2000.
  vi.advanceTimersByTime(1500);
  await expect.poll(addresses).toEqual([second]);
  vi.advanceTimersByTime(500);
  await isStill();
  expect(released).toHaveBeenCalledWith(second);
  expect(onPress).toHaveBeenCalledTimes(2);
});

it('begins anew at a tap while it plays on and on', async () => {
  release = show(<LiveEmoji name="fire" playOnPress />);
  await expect.element(emoji).toBeVisible();
  const first = await playing();
  await emoji.click();
  const second = await playing(first);
  // The tapped loop ends here, yet the address stays: the end keeps the count of plays, and
  // `playing` holds the picture in motion.
  vi.advanceTimersByTime(2000);
  await expect.poll(addresses).toEqual([second]);
});

it('stands still when motion is reduced, and answers a tap all the same', async () => {
  await preferMotion('reduce');
  release = show(<LiveEmoji name="fire" playOnPress onPress={onPress} />);
  await expect.element(emoji).toBeVisible();
  await emoji.click();
  await expect.poll(() => onPress.mock.calls.length).toBe(1);
  await isStill();
});
