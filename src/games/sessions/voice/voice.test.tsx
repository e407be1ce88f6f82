/*
 * Checks what the voice pill says about who is in voice, and what a press does in each status.
 */
import { expect, it, vi } from 'vitest';
import { heardLine, voicePress } from './VoicePill';

it('names one who is in voice, and counts more', () => {
  const nameOf = (id: string) => (id === 'noor' ? 'Noor' : null);
  expect([[], ['noor'], ['sam'], ['noor', 'sam']].map((ids) => heardLine(ids, nameOf))).toEqual([
    null,
    'Noor is in voice',
    '1 in voice',
    '2 in voice',
  ]);
});

it('joins at the first press, and then opens and closes the strip', () => {
  const join = vi.fn<() => void>();
  let open = false;
  // Applies the updater to `open` at once, as a React state setter would in time.
  const press = (status: 'off' | 'joining' | 'live') =>
    voicePress({ status, join }, (next) => void (open = next(open)))();
  press('off');
  press('joining'); // the second of two quick ones
  expect(open).toBe(true);
  // The first live press closes the strip, the second opens it.
  press('live');
  press('live');
  expect([join.mock.calls.length, open]).toEqual([1, true]);
});
