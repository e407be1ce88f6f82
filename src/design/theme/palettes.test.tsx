/*
 * Renders a probe inside different nestings of scopes and compares the colours it sees with
 * palettes built directly from the tokens. The first table covers the classic design, which comes
 * through `useTheme`, the second the one behind `useDev2`. Both go through `seenIn`, which waits
 * for the stored accents before it answers, so every row starts from violet for the user and teal
 * for couples.
 */
import type { ReactElement, ReactNode } from 'react';
import { Text } from 'react-native';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { momentGround } from '@/design/tokens/accents';
import { sharedPalette } from '@/design/tokens/dev2Palette';
import { paletteFor } from '@/design/tokens/palette';
import { roomInk, watchInk } from '@/design/tokens/rooms';
import { storage } from '@/platform/kept/storage';
import { show } from '@/testing/stage';
import { APPEARANCE_KEY } from './appearance';
import { Dev2Scope, useDev2, useDev2AccentKey } from './Dev2Scope';
import { CouplesRoom, MomentStage, useMomentGround } from './stages';
import { useTheme } from './ThemeContext';
import { ThemeProvider } from './ThemeProvider';

let release = () => {};
// Neither accent is the default for its field, plum and garnet, so a palette that ignored the
// stored choice would not match.
beforeEach(() => storage.write(APPEARANCE_KEY, '{"accent":"violet","couplesAccent":"teal"}'));
afterEach(async () => {
  // The view goes first, so that none is still showing when its stored appearance is taken away.
  release();
  await storage.remove(APPEARANCE_KEY);
});

/** What a component sees there, once the stored appearance has been read. */
async function seenIn(place: (inside: ReactNode) => ReactElement) {
  // One object that outlives the renders. Each render overwrites its fields, so what is returned
  // comes from the latest one.
  const seen = { c: {}, dev2: {}, dev2Accent: '', ground: '' };
  function Probe() {
    const { c, hydrated } = useTheme();
    Object.assign(seen, { c, dev2: useDev2(), dev2Accent: useDev2AccentKey(), ground: useMomentGround() });
    // The word appears only once the stored appearance is in. Waiting for it keeps the test from
    // comparing the colours of the first, default render.
    return hydrated && <Text>Seen</Text>;
  }
  release = show(place(<Probe />));
  await expect.element(page.getByText('Seen')).toBeVisible();
  return seen;
}

const light = paletteFor('light', 'violet', 'teal');
/**
 * The watch inks are spread last, as in `darkStage`, because they have to win over the dark
 * palette where both name a colour.
 */
const moment = { ...paletteFor('dark', 'violet', 'teal'), ...watchInk('violet') };

// "Ocean" with a capital is a label and no key, so `isAccent` turns it down and the room takes the
// stored teal. The watch stage is built from ocean twice: there the couple's accent replaces the
// user's too.
it.each<[string, (inside: ReactNode) => ReactElement, object]>([
  ['the app', (inside) => <>{inside}</>, light],
  [
    'a couples room',
    (inside) => <CouplesRoom shared="ocean">{inside}</CouplesRoom>,
    { ...light, ...roomInk('ocean', 'light') },
  ],
  [
    'a couples room without an accent that exists',
    (inside) => <CouplesRoom shared="Ocean">{inside}</CouplesRoom>,
    { ...light, ...roomInk('teal', 'light') },
  ],
  [
    'a watch stage',
    (inside) => (
      <CouplesRoom watch shared="ocean">
        {inside}
      </CouplesRoom>
    ),
    { ...paletteFor('dark', 'ocean', 'ocean'), ...watchInk('ocean') },
  ],
  ['a moment', (inside) => <MomentStage>{inside}</MomentStage>, moment],
  [
    'a couples room in a moment',
    (inside) => (
      <MomentStage>
        <CouplesRoom>{inside}</CouplesRoom>
      </MomentStage>
    ),
    { ...moment, ...roomInk('teal', 'dark') },
  ],
  ['a call', (inside) => <ThemeProvider force="dark">{inside}</ThemeProvider>, paletteFor('dark', 'violet', 'teal')],
])('draws %s in its own classic palette', async (_, place, expected) => {
  const { c, ground } = await seenIn(place);
  expect(c).toEqual(expected);
  // Violet holds in every row, even on the ocean watch stage: the scopes replace `theme` and `c`
  // but pass the user's `accent` on untouched.
  expect(ground).toBe(momentGround('violet'));
});

const Room = ({ shared, children }: { shared?: string; children: ReactNode }) => (
  <Dev2Scope variant="room" shared={shared}>
    {children}
  </Dev2Scope>
);

// The last column is the argument list for `sharedPalette`: variant, theme, accent. "toString" is
// a name that every object inherits, so a check with `in` would take it for an accent; the row
// expects teal instead. The two nested rows at the end show that the inner scope decides.
it.each<[string, (inside: ReactNode) => ReactElement, Parameters<typeof sharedPalette>]>([
  ['no scope', (inside) => <>{inside}</>, ['app', 'light', 'violet']],
  ['a moment', (inside) => <MomentStage>{inside}</MomentStage>, ['app', 'dark', 'violet']],
  ['a dark scope', (inside) => <Dev2Scope>{inside}</Dev2Scope>, ['app', 'dark', 'violet']],
  ['a room', (inside) => <Room shared="ocean">{inside}</Room>, ['room', 'light', 'ocean']],
  [
    'a room without an accent that exists',
    (inside) => <Room shared="toString">{inside}</Room>,
    ['room', 'light', 'teal'],
  ],
  [
    'a room on a watch stage',
    (inside) => (
      <CouplesRoom watch>
        <Room shared="ocean">{inside}</Room>
      </CouplesRoom>
    ),
    ['room', 'dark', 'ocean'],
  ],
  [
    'a room in a dark scope',
    (inside) => (
      <Dev2Scope>
        <Room>{inside}</Room>
      </Dev2Scope>
    ),
    ['room', 'light', 'teal'],
  ],
  [
    'a dark scope in a room',
    (inside) => (
      <Room>
        <Dev2Scope>{inside}</Dev2Scope>
      </Room>
    ),
    ['app', 'dark', 'violet'],
  ],
])('shares the palette of the second system that goes with %s', async (_, place, expected) => {
  const { dev2, dev2Accent } = await seenIn(place);
  // `toBe` asks for the very same object, so equal arguments have to give one shared palette and
  // not a fresh copy with equal colours.
  expect(dev2).toBe(sharedPalette(...expected));
  expect(dev2Accent).toBe(expected[2]);
});
