/*
 * Pins down how ids become tones and tones become colours. Ids go through toneForUserId or
 * toneForProfileId, inks through toneInk and toneInkFor, and the lists that speakers.ts builds as
 * it loads are compared in full, order included.
 */
import { expect, it } from 'vitest';
import type { ToneKey } from '@/backend/models/tone';
import { GAME_COLOURS, SPEAKING_COLOURS, speakingSlot } from './speakers';
import { toneForProfileId, toneForUserId, toneInk, toneInkFor } from './tones';

it.each<[string, ToneKey]>([
  ['', 'rose'],
  ['a', 'sage'],
])('gives the user "%s" the tone %s', (id, tone) => {
  expect(toneForUserId(id)).toBe(tone);
});

// The number read from the id, modulo the five assignable tones, is the index: 0000000a is 10,
// which leaves 0, sage.
it.each<[string, ToneKey]>([
  ['0000000a-0000-4000-8000-000000000000', 'sage'],
  ['00000001-ffff-4fff-8fff-ffffffffffff', 'rose'],
  ['0000-0004-ffff', 'gold'],
  ['FFFFFFFE', 'gold'], // 4294967294 fits no signed number
  ['2xyz', 'sand'],
  ['0x1', 'sage'], // the digits end at the x
  ['guest', 'sage'],
  ['', 'sage'],
])('gives the profile "%s" the tone %s', (id, tone) => {
  expect(toneForProfileId(id)).toBe(tone);
});

it('writes in the ink that stands out from the ground', () => {
  expect([toneInkFor('ink', 'light'), toneInkFor('ink', 'dark'), toneInk('neutral')]).toEqual([
    '#0E0E10',
    '#EEEEF1',
    '#8C8C93',
  ]);
});

it('gives speakers and players eight colours that can be told apart', () => {
  const dark = ['#6EE7B7', '#FDBA74', '#FDE68A', '#EEEEF1', '#E2AEDF', '#A99AEF', '#F08A9C', '#9DBDAB'];
  const light = ['#047857', '#C2410C', '#92400E', '#0E0E10', '#632F62', '#6545B8', '#A8324A', '#546D60'];
  expect(SPEAKING_COLOURS).toEqual(dark);
  expect(GAME_COLOURS).toEqual({ dark, light });
  // Gold is the fifth assignable tone, so index 4. Neutral isn't assignable: indexOf gives -1,
  // which is raised to 0.
  expect([speakingSlot('gold'), speakingSlot('neutral')]).toEqual([4, 0]);
});
