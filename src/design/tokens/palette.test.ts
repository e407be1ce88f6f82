/*
 * Checks that the palettes are complete and well written for each accent in both themes, alone and
 * with the colours of a room or the watch stage laid over them. Further cases pin single colours,
 * so that a shifted column in the tables or a swap of the two accents shows up. The last ones
 * cover the list of accents and the washes.
 */
import { describe, expect, it } from 'vitest';
import { ACCENTS, isAccent } from './accents';
import { type ColourKey, type Theme, colours } from './colours';
import { palettes, paletteFor } from './palette';
import { roomInk, watchInk } from './rooms';
import { washFor } from './washes';

const themes: Theme[] = ['light', 'dark'];
/**
 * Six capital hex digits, or rgba without spaces. Lower-case digits, the short three-digit form
 * and a missing colour all fail.
 */
const written = /^(#[0-9A-F]{6}|rgba\(\d+,\d+,\d+,[\d.]+\))$/;

describe.each(themes)('the %s palettes', (theme) => {
  it.each(ACCENTS)('have all their colours in %s, also in a couples room and on the watch stage', (accent) => {
    const plain = paletteFor(theme, accent, accent);
    const room = roomInk(accent, theme);
    const watch = watchInk(accent);
    expect(Object.keys(plain).toSorted()).toEqual(Object.keys(colours).toSorted());
    // The stage has one colour more than a room, `ink.on`.
    expect([Object.keys(room).length, Object.keys(watch).length]).toEqual([22, 23]);
    for (const palette of [plain, { ...plain, ...room }, { ...plain, ...watch }]) {
      // Laying a room over a palette may replace colours but not add any: a key unknown to the
      // palette would make 36.
      expect(Object.keys(palette)).toHaveLength(35);
      expect(Object.values(palette).filter((colour) => !written.test(colour))).toEqual([]);
    }
  });

  it('are the plain one with the accents that nobody chose', () => {
    // Plum for the person and garnet for the couple are therefore the accents already written into
    // the base colours.
    expect(paletteFor(theme, 'plum', 'garnet')).toEqual(palettes[theme]);
  });
});

it('puts the person and the couple each in their own colours', () => {
  const changed: Partial<Record<ColourKey, string>> = {
    gold: '#1F6F6B',
    'gold.text': '#175955',
    'gold.wash': '#E0F0EE',
    'gold.wash.rule': '#B9DCD8',
    'accent.red': '#3E4A5C',
    'accent.red.text': '#2F3947',
    'accent.red.wash': '#E8EBEF',
    'accent.red.wash.rule': '#CDD3DC',
  };
  // Compares the whole palette, so a change to any colour besides these eight fails too.
  expect(paletteFor('light', 'teal', 'slate')).toEqual({ ...palettes.light, ...changed });
});

it('takes the colours of a room from the column of its accent', () => {
  expect(roomInk('slate', 'light')).toMatchObject({
    'bg.page': '#E0E4EB',
    'track.off': '#CAD0D8',
    ink: '#3E4A5C',
    'accent.red': '#3E4A5C',
  });
  // Violet is the second column. Its muted ink comes from the light table even in the dark room,
  // and the last line is the dark `gold.wash.rule` under its second name.
  expect(roomInk('violet', 'dark')).toMatchObject({
    'bg.page': '#1D1434',
    gold: '#A99AEF',
    ink: '#6545B8',
    'ink.on.muted': '#DEDBE6',
    'accent.red.wash.rule': '#4D3B7D',
  });
  expect(watchInk('marigold')).toMatchObject({
    'bg.page': '#12100D',
    gold: '#F2B84B',
    'ink.on': '#F7F5F3',
    'ink.on.muted': '#D5CFC3',
  });
});

it('knows the nine accents and nothing else as an accent', () => {
  // The order matters as much as the names, since the room tables are read by position.
  expect(ACCENTS).toEqual(['plum', 'violet', 'garnet', 'terracotta', 'marigold', 'sage', 'teal', 'ocean', 'slate']);
  // 'toString' would be found by an `in` check on a plain object, and ['plum'] becomes 'plum' when
  // used as a key.
  for (const other of ['Plum', 'default', '$comment', 'toString', '', undefined, null, 3, ['plum']]) {
    expect(isAccent(other)).toBe(false);
  }
});

it('draws a wash in its theme', () => {
  expect(washFor('header', 'dark')).toEqual({
    colours: ['#322231', '#1D161C', '#171217'],
    stops: [0, 0.46, 1],
    angle: 168,
  });
  expect(washFor('welcome', 'light').stops).toEqual([0, 0.35, 0.7, 1]);
});
