/*
 * Follows where a ring sounds, in the app or on the phone's own ring screen, by listing the calls
 * made to the hardware. A test takes one step after another on the same RingSound, so the outcome
 * of a step depends on those before it.
 */
import { expect, it, vi } from 'vitest';
import { RingSound } from './RingSound';

type Ring = { ringId: string; name: string };
const ring = { ringId: 'a', name: 'Ada' };

function phone(onScreen: boolean) {
  const did: string[] = [];
  const over = vi.fn<(ringId: string) => boolean>(() => false);
  const sound = new RingSound<Ring>(
    {
      startApp: () => did.push('startApp'),
      stopApp: () => did.push('stopApp'),
      toNative: ({ name }) => did.push(`toNative ${name}`),
      fromNative: () => did.push('fromNative'),
      over,
    },
    ({ ringId }) => did.push(`over ${ringId}`),
    onScreen,
  );
  /** What a step makes it do. */
  const doing = (step: () => void) => {
    // Emptying the list as it is returned leaves only what this step did. A call made outside
    // `doing` would turn up in the next list.
    step();
    return did.splice(0);
  };
  return { sound, over, doing };
}

it('follows the user from the app to the ring screen of the phone and back', () => {
  const { sound, doing } = phone(true);
  expect(doing(() => sound.start(ring))).toEqual(['fromNative', 'startApp']);
  expect(doing(() => sound.setOnScreen(true))).toEqual([]);
  // Makes no call by itself; the new name shows only when the ring passes to the phone's screen.
  sound.rename({ ...ring, name: 'Ada L.' });
  expect(doing(() => sound.setOnScreen(false))).toEqual(['stopApp', 'toNative Ada L.']);
  expect(doing(() => sound.setAnswering(true))).toEqual(['fromNative']);
  // While the user is answering, coming back to the app starts no sound.
  expect(doing(() => sound.setOnScreen(true))).toEqual([]);
  expect(sound.current).toBe('quiet');
  expect(doing(() => sound.setAnswering(false))).toEqual(['fromNative', 'startApp']);
  expect(doing(() => sound.setAnswering(true))).toEqual(['stopApp', 'fromNative']);
  expect(doing(() => sound.stop())).toEqual([]);
  expect(sound.current).toBe('none');
});

// `over` now says that the ring has ended, so returning to the app reports that instead of
// starting its sound, and leaving again does nothing.
it('does not ring again for what has ended on the ring screen of the phone', () => {
  const { sound, over, doing } = phone(false);
  sound.rename(ring);
  expect(doing(() => sound.start(ring))).toEqual(['toNative Ada']);
  over.mockReturnValue(true);
  expect(doing(() => sound.setOnScreen(true))).toEqual(['over a']);
  expect(doing(() => sound.setOnScreen(false))).toEqual([]);
});
