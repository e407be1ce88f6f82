/*
 * Checks the palettes as a whole and then by sample. The first block runs through both places,
 * both themes and the accents of `ACCENTS`, looking for values that are no colours and for text
 * that drawings make hard to read. The later tests pin single values where plum, garnet or a room
 * departs from the common rule, then the sharing of palettes and the arithmetic of shades.
 */
import { describe, expect, it } from 'vitest';
import { ACCENTS, accents } from './accents';
import { alpha } from './colourMaths';
import type { Theme } from './colours';
import { contrastRatio, composite, parse, WCAG_BODY } from './contrast';
import { dev2Palette, garnetPalette, roomLightPalette, sharedPalette } from './dev2Palette';
import { darkRgba, mix } from './dev2Shades';
import { accentNeighbours, doodleDrift } from './grounds';

const themes: Theme[] = ['light', 'dark'];
const places = ['app', 'room'] as const;
const all = places.flatMap((place) => themes.map((theme) => ({ place, theme })));

/** Every colour of a palette by its path; the shades at one half. */
function coloursOf(value: unknown, path = ''): [string, string][] {
  // A shade is a function, so it is called once to get a colour that can be checked.
  if (typeof value === 'function') return [[path, value(0.5)]];
  if (typeof value !== 'object' || value === null) return [[path, String(value)]];
  // Arrays pass through here too, so a bad stop is reported by a path such as `.hero.0`.
  return Object.entries(value).flatMap(([key, inner]) => coloursOf(inner, `${path}.${key}`));
}

describe.each(all)('the $theme palette of the $place', ({ place, theme }) => {
  it.each(ACCENTS)('has every colour in %s', (accent) => {
    // Theme and room are taken out first, since they are no colours and `parse` would refuse them.
    const { theme: itsTheme, room, ...colours } = sharedPalette(place, theme, accent);
    expect([itsTheme, room]).toEqual([theme, place === 'room']);
    // `parse` throws on a wrong shape but lets letters beyond F through as NaN, which only the
    // test for finite numbers finds.
    const unreadable = coloursOf(colours).filter(([, colour]) => !Object.values(parse(colour)).every(Number.isFinite));
    expect(unreadable).toEqual([]);
  });

  it.each(ACCENTS)('keeps text on a chat page readable where drawings in %s cross it', (accent) => {
    const palette = sharedPalette(place, theme, accent);
    for (const key of [accent, ...accentNeighbours(accent)]) {
      // Both bases of a drawing's accent are tried on each page, whichever theme the page has.
      for (const { base } of [accents[key].light, accents[key].dark]) {
        // Lays the drawing over the page at the strength it has in this theme. The mixed channels
        // may be fractions, which the `rgb` form accepts.
        const { r, g, b } = composite(alpha(base, doodleDrift.strength[theme]), palette.page);
        // `faint` and `fainter` are not held to this limit.
        for (const ink of [palette.text, palette.body, palette.muted]) {
          expect(contrastRatio(ink, `rgb(${r},${g},${b})`)).toBeGreaterThanOrEqual(WCAG_BODY);
        }
      }
    }
  });
});

it('gives plum shades of its own, and the other accents those of the classic design', () => {
  expect(dev2Palette('light', 'plum')).toMatchObject({
    accent: { base: '#D99AD6', text: '#8A3F87', deep: '#7A3B78', wash: '#F3E1F2', wash2: '#EADAE9' },
    kickerInk: '#8A3F87',
  });
  // The tints `light`, `lightest` and `orb` come from the dark theme's accent text and `deep` from
  // the light theme's base, so they are equal in both themes.
  const shared = { base: '#A99AEF', light: '#BCB0F4', lightest: '#BCB0F4', orb: '#BCB0F4', deep: '#6545B8' };
  const rule = 'rgba(169,154,239,0.35)';
  expect(dev2Palette('dark', 'violet').accent).toEqual({
    ...shared,
    rule,
    text: '#BCB0F4',
    wash: '#1F1A33',
    wash2: '#1F1A33',
  });
  expect(dev2Palette('light', 'violet').accent).toEqual({
    ...shared,
    rule,
    text: '#6545B8',
    wash: '#F0ECFB',
    wash2: '#F0ECFB',
  });
});

it('colours a dark couples room by its accent', () => {
  expect(garnetPalette()).toMatchObject({
    page: '#34141A',
    accent: { base: '#F08A9C', text: '#F08A9C', orb: '#F4A3B1', deep: '#A8324A', wash: '#2E161B', wash2: '#511F29' },
    onAccent: '#2E161B',
    muted: '#D4BABF',
    bubbleOut: '#F08A9C',
    hair: { base: '#532730', strong: '#7D3B48', card: 'rgba(255,255,255,0.14)' },
  });
  // Page, text and washes follow the accent, while `onAccent` and the stripes stay garnet and
  // `hero` is that of the dark theme.
  expect(garnetPalette('ocean')).toMatchObject({
    page: '#142034',
    accent: { base: '#8AB0EE', text: '#A0BFF2', deep: '#2F5FA8', wash: '#1F3351' },
    onAccent: '#2E161B',
    muted: '#BAC4D4',
    stripes: ['#4A1C25', '#41181F'],
    hero: ['#35233A', '#251A25', '#1F171F'],
  });
  expect(roomLightPalette('ocean')).toMatchObject({ page: '#FFFFFF', raised: '#DBD4D5', kickerInk: '#8A2E44' });
});

it('lends the same palette to all that ask for it', () => {
  // `toBe` compares identity: equal colours in two objects would not do.
  expect(sharedPalette('room', 'dark', 'sage')).toBe(sharedPalette('room', 'dark', 'sage'));
  expect(dev2Palette('dark', 'sage')).not.toBe(dev2Palette('dark', 'sage'));
});

it.each([
  ['dark', 0.4, 'rgba(0,0,0,0.4)'],
  ['light', 0.4, 'rgba(255,255,255,0.4)'],
  ['light', 0.41, 'rgba(29,22,28,0.1)'],
  ['light', 0.5, 'rgba(29,22,28,0.13)'],
] as const)('makes of a black shade in the %s theme at %s %s', (theme, a, shade) => {
  // In the light theme 0.4 still gives white at the same opacity; just above it, the shade turns
  // into a much weaker ink.
  expect(darkRgba(theme, '#000000', a)).toBe(shade);
});

it.each([
  ['#000', '#FFFFFF', 0.5, '#808080'],
  ['#000000', '#ffffff', 2, '#FFFFFF'],
  ['#ffffff', '#000000', 2, '#000000'],
  ['#abcdef', '#000000', 0, '#ABCDEF'],
])('mixes %s and %s at %s into %s', (from, to, t, mixed) => {
  // Halfway from 0 to 255 is 127.5, which rounds up to 128, or 80 in hex. A `t` of 2 ends at the
  // second colour.
  expect(mix(from, to, t)).toBe(mixed);
});
