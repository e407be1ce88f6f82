/*
 * Checks how a free word finds its feeling and how a tone turns into a ring or a name. Words are
 * matched without regard to case or outer spaces, and unknown ones count as flat.
 */
import { expect, it } from 'vitest';
import { DEV2_FEELINGS } from './dev2Colours';
import { dev2Palette } from './dev2Palette';
import { feelingColour, toneName, toneRing } from './dev2People';

// `constructor` stands on every plain object, so a careless lookup would find it.
it.each([
  ['  Calm ', 'steady'],
  ['peaceful', 'calm'],
  ['Happy', 'buzzing'],
  ['low', 'low'],
  ['', 'flat'],
  ['constructor', 'flat'],
] as const)('colours the word "%s" as %s', (word, feeling) => {
  expect(feelingColour(word, 'light')).toBe(DEV2_FEELINGS.light[feeling]);
});

it('draws rings and names in ink so that they show on the page', () => {
  const dark = dev2Palette('dark', 'plum');
  const light = dev2Palette('light', 'plum');
  expect([toneRing('ink', dark), toneRing('ink', light)]).toEqual(['#EEEEF1', '#FFFFFF']);
  expect([toneName('ink', dark), toneName('ink', light)]).toEqual([dark.text, light.text]);
  expect(toneRing('you', light)).toBe(light.accent.base);
});
