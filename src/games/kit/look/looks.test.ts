/*
 * Tests for how palette, theme and mode together decide the colours of games, and for how players
 * are drawn. They call the plain functions behind the hooks, so nothing is rendered and no context
 * is needed.
 */
import { expect, it } from 'vitest';
import { dev2Palette, garnetPalette, roomLightPalette } from '@/design/tokens/dev2Palette';
import { DEV2_TONES } from '@/design/tokens/dev2Colours';
import { DEV2_GM_LIGHT, DEV2_TRIVIA } from '@/design/tokens/gameColours';
import { gamesTheme } from './gameLook';
import { gmTheme } from './gmTheme';
import { isGarnet } from './isGarnet';
import { hexOf, initialOf } from './players';
import { type TriviaMode, triviaTheme } from './triviaTheme';

/**
 * `app` holds the palettes used outside a room; `garnet` and `ocean` below are rooms, each in dark
 * and light.
 */
const app = { dark: dev2Palette('dark', 'ocean'), light: dev2Palette('light', 'ocean') };
const garnet = { dark: garnetPalette(), light: roomLightPalette('garnet') };
const ocean = { dark: garnetPalette('ocean'), light: roomLightPalette('ocean') };
/**
 * Works out the garnet flag from the palette itself, as the trivia hook does, so a case cannot
 * pair a palette with the wrong flag.
 */
const trivia = (mode: TriviaMode, palette: typeof app.dark, light: boolean) =>
  triviaTheme(mode, palette, isGarnet(palette), light);

it('follows the app in a couple’s room, and the palette elsewhere', () => {
  expect(gamesTheme(garnet.dark, 'light')).toBe('light');
  expect(gamesTheme(app.dark, 'light')).toBe('dark');
});

it('gives the garnet room a page and inks of its own, and rooms in other colours those of their palette', () => {
  expect(trivia('couple', garnet.dark, false).page).toBe(DEV2_TRIVIA.couplePage);
  expect(trivia('couple', ocean.dark, false).page).toBe(ocean.dark.pageDeep);
  expect(trivia('group', garnet.dark, false).page).toBe(garnet.dark.pageDeep);
  // The trivia and the board game look choose this ink separately, so both are held to the same
  // three results.
  for (const inkOf of [
    (palette: typeof app.light) => trivia('couple', palette, true).accT,
    (palette: typeof app.light) => gmTheme('light', palette).accInk,
  ]) {
    expect(inkOf(garnet.light)).toBe(DEV2_GM_LIGHT.xInk);
    expect(inkOf(ocean.light)).toBe(ocean.light.accent.deep);
    expect(inkOf(app.light)).toBe(app.light.accent.deep);
  }
});

it('draws the user, the partner, each of a circle, and nobody', () => {
  // A fixed id whose tone comes out as rose, which the circle case below relies on.
  const rose = '00000001-0000-4000-8000-000000000000';
  const couple = trivia('couple', garnet.dark, false);
  const group = trivia('group', app.light, true);
  expect(hexOf(couple, rose, rose)).toBe(couple.you);
  expect(hexOf(group, rose, rose)).toBe(group.you);
  // 'me' differs from the id, so this is the other player: a couple has one partner look, while a
  // circle goes by the id's tone.
  expect(hexOf(couple, rose, 'me')).toBe(couple.partner);
  expect(hexOf(group, rose, 'me')).toBe(DEV2_TONES.light.rose);
  expect(hexOf(group, null, null)).toBe(DEV2_TONES.light.neutral);
  // Leading spaces are skipped, an emoji joined from several code points stays whole, and a blank
  // name falls back to '?'.
  expect([' ada', '👩‍🚀 Sam', '  '].map(initialOf)).toEqual(['A', '👩‍🚀', '?']);
});
