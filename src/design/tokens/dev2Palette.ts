import { type AccentKey, accentInk } from './accents';
import { alpha } from './colourMaths';
import type { Theme } from './colours';
import { DEV2_BASE, DEV2_COUPLES_LIGHT, DEV2_GARNET, DEV2_PLUM } from './dev2Colours';
import { darkRgba } from './dev2Shades';
import { roomInk } from './rooms';

export type Dev2Accent = {
  /** Fills and rings, the same in both themes. */
  base: string;
  text: string;
  /** The tops of button gradients. */
  light: string;
  lightest: string;
  /** The light of the orb in the tab bar. */
  orb: string;
  /** The user's own bubbles, deep washes and lifts. */
  deep: string;
  wash: string;
  /** Also the ground of the user's own tone. */
  wash2: string;
  rule: string;
};

type Shade = (a: number) => string;
type Two = readonly [string, string];
type Three = readonly [string, string, string];

export type Dev2Palette = {
  theme: Theme;
  /** A couples room. */
  room: boolean;

  page: string;
  pageDeep: string;
  raised: string;
  raised2: string;
  field: string;
  sunken: string;
  tile: string;
  tile2: string;

  /** Text, from the strongest to the weakest. */
  text: string;
  body: string;
  muted: string;
  faint: string;
  fainter: string;
  /** Ink on a fill in the accent, and on one in its deep shade. */
  onAccent: string;
  onDeep: string;

  /** White over dark grounds, ink over light ones. */
  over: Shade;
  pillBarGround: string;
  hair: { soft: string; base: string; strong: string; card: string; dash: string; dashStrong: string };
  fill: string;
  fillStrong: string;
  scrim: string;
  scrimSheet: string;
  well: string;
  wellSoft: string;
  wellRule: string;

  accent: Dev2Accent;
  kickerInk: string;
  accentA: Shade;
  deepA: Shade;
  violetA: Shade;

  warning: string;
  warningRule: string;
  success: string;
  successWash: string;
  danger: string;
  /** Answering a call. */
  answer: string;
  /** The bars of a voice message that haven't been played. */
  waveOff: string;

  stripes: Two;
  /** Bubbles of the others, and the user's own. */
  bubbleIn: string;
  bubbleInText: string;
  bubbleOut: string;
  bubbleOutText: string;
  chip: string;
  chipRule: string;
  chipText: string;
  dayPill: string;
  /** Stops of gradients. */
  homeHeader: Three;
  hero: Three;
  sheetTop: Two;
  /** The card about going dark. */
  moonTile: string;
  moonInk: string;
};

export function dev2Accent(accent: AccentKey, theme: Theme): Dev2Accent {
  const dark = accentInk(accent, 'dark');
  const light = accentInk(accent, 'light');
  const isLight = theme === 'light';
  const rule = alpha(dark.base, 0.35);
  if (accent === 'plum') {
    const plum = DEV2_PLUM;
    return {
      base: dark.base,
      text: isLight ? plum.lightText : plum.text,
      light: plum.light,
      lightest: plum.lightest,
      orb: plum.orb,
      deep: plum.deep,
      wash: isLight ? plum.lightWash : plum.wash,
      wash2: isLight ? plum.lightWash2 : plum.wash2,
      rule,
    };
  }
  const wash = isLight ? light.wash : dark.wash;
  return {
    base: dark.base,
    text: isLight ? light.base : dark.text,
    light: dark.text,
    lightest: dark.text,
    orb: dark.text,
    deep: light.base,
    wash,
    wash2: wash,
    rule,
  };
}

/** A new palette with each call. Components take the one they share with others from `useDev2`. */
export function dev2Palette(theme: Theme, accentKey: AccentKey): Dev2Palette {
  const base = DEV2_BASE[theme];
  const { page, shade, raised, well } = DEV2_BASE.dark;
  const accent = dev2Accent(accentKey, theme);
  const over: Shade = (a) => alpha(base.overlay, a);
  return {
    theme,
    room: false,

    page: base.page,
    pageDeep: base.pageDeep,
    raised: base.raised,
    raised2: base.raised2,
    field: base.field,
    sunken: base.sunken,
    tile: base.tile,
    tile2: base.tile2,

    text: base.text,
    body: base.body,
    muted: base.muted,
    faint: base.faint,
    fainter: base.fainter,
    onAccent: base.onAccent,
    onDeep: base.onDeep,

    over,
    pillBarGround: alpha(raised, 0.92),
    hair: {
      soft: over(0.07),
      base: over(0.09),
      strong: over(0.12),
      card: over(0.14),
      dash: over(0.18),
      dashStrong: over(0.22),
    },
    fill: over(0.06),
    fillStrong: over(0.07),
    scrim: darkRgba(theme, shade, 0.6),
    scrimSheet: darkRgba(theme, page, 0.5),
    well: darkRgba(theme, well, 0.45),
    wellSoft: darkRgba(theme, well, 0.35),
    wellRule: over(0.06),

    accent,
    kickerInk: theme === 'dark' ? accent.base : accent.text,
    accentA: (a) => alpha(accent.base, a),
    deepA: (a) => alpha(accent.deep, a),
    violetA: (a) => alpha(base.violet, a),

    warning: base.warning,
    warningRule: alpha(base.warning, 0.5),
    success: base.success,
    successWash: alpha(base.success, 0.14),
    danger: base.danger,
    answer: base.answer,
    waveOff: base.waveOff,

    stripes: [base.stripeA, base.stripeB],
    bubbleIn: base.raised,
    bubbleInText: base.text,
    bubbleOut: accent.deep,
    bubbleOutText: base.onDeep,
    chip: accent.wash,
    chipRule: accent.rule,
    chipText: accent.text,
    dayPill: base.raised2,
    homeHeader: base.homeHeader,
    hero: base.hero,
    sheetTop: base.sheetTop,
    moonTile: base.moonTile,
    moonInk: base.moonInk,
  };
}

/** The dark couples room in the couple's accent. */
export function garnetPalette(accentKey: AccentKey = 'garnet'): Dev2Palette {
  const dark = dev2Palette('dark', accentKey);
  const ink = accentKey === 'garnet' ? DEV2_GARNET : garnetInks(accentKey);
  const tints = accentKey === 'garnet' && {
    text: DEV2_GARNET.accent,
    light: DEV2_GARNET.accentLight,
    lightest: DEV2_GARNET.accentLightest,
    orb: DEV2_GARNET.accentLight,
  };
  return {
    ...dark,
    room: true,
    accent: { ...dark.accent, ...tints, wash: ink.wash, wash2: ink.chip },

    page: ink.page,
    pageDeep: ink.pageDeep,
    field: ink.pageDeep,
    raised: ink.raised,
    raised2: ink.raised2,
    sunken: ink.chip,
    tile: ink.chip,
    tile2: ink.ruleStrong,
    hair: { ...dark.hair, base: ink.rule, strong: ink.ruleStrong },

    text: ink.text,
    body: ink.body,
    muted: ink.muted,
    faint: ink.faint,
    fainter: ink.faint,
    onAccent: DEV2_GARNET.onAccent,

    stripes: [DEV2_GARNET.stripeA, DEV2_GARNET.stripeB],
    bubbleIn: ink.raised,
    bubbleInText: ink.text,
    bubbleOut: dark.accent.base,
    bubbleOutText: DEV2_GARNET.onAccent,
    chip: ink.chip,
    chipRule: ink.ruleStrong,
    chipText: ink.body,
    dayPill: ink.chip,
    hero: ink.hero,
  };
}

/** What the garnet room has in a table of its own, for the rooms in other accents. */
function garnetInks(accent: AccentKey) {
  const ink = roomInk(accent, 'dark');
  return {
    page: ink['bg.page'],
    pageDeep: ink['bg.sunken'],
    raised: ink['bg.raised'],
    raised2: ink['bg.raised'],
    chip: ink['gold.wash'],
    wash: ink['gold.wash'],
    rule: ink.rule,
    ruleStrong: ink['gold.wash.rule'],
    text: ink['text.primary'],
    body: ink['text.body'],
    muted: ink['text.faint'],
    faint: ink['text.fainter'],
    hero: DEV2_BASE.dark.hero,
  };
}

/** The light couples room. Its grounds are the same in every accent. */
export function roomLightPalette(accent: AccentKey): Dev2Palette {
  const { page, pageDeep, raised, raised2, chip, text, body, muted, accentText } = DEV2_COUPLES_LIGHT;
  return {
    ...dev2Palette('light', accent),
    room: true,
    page,
    pageDeep,
    raised,
    raised2,
    chip,
    text,
    body,
    muted,
    stripes: [raised, raised2],
    kickerInk: accentText,
    bubbleIn: raised,
    bubbleInText: text,
  };
}

const shared = new Map<string, Dev2Palette>();

/**
 * The one palette that all components of a place, a theme and an accent share, so that a long list builds none of
 * its own, and what they derive from it is derived once.
 */
export function sharedPalette(place: 'app' | 'room', theme: Theme, accent: AccentKey): Dev2Palette {
  const key = `${place} ${theme} ${accent}`;
  const palette = shared.get(key) ?? buildPalette(place, theme, accent);
  shared.set(key, palette);
  return palette;
}

function buildPalette(place: 'app' | 'room', theme: Theme, accent: AccentKey) {
  if (place === 'app') return dev2Palette(theme, accent);
  return theme === 'light' ? roomLightPalette(accent) : garnetPalette(accent);
}
