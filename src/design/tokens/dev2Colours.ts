/*
 * Holds the colours from which palettes, tones and feelings are made, as plain data without
 * functions. Tables with a `dark` and a `light` half are indexed by theme, and `dev2Palette`
 * copies from the half it is given. It reads `shade`, `well` and its scrim's `page` from the dark
 * half even for a light palette, so those keys must stay there. `as const` keeps the gradient
 * stops as tuples of fixed length, which the palette's types for two and three stops require. The
 * tones use `satisfies` instead, so a missing or unknown tone key fails to compile.
 */
import type { ToneKey } from '@/backend/models/tone';

/** The grounds, inks and marks of each theme. Some stand in one theme only; both read them there. */
export const DEV2_BASE = {
  dark: {
    page: '#171217',
    pageDeep: '#120E12',
    raised: '#2A1F29',
    raised2: '#1F181F',
    field: '#221A22',
    sunken: '#332833',
    tile: '#2E242E',
    tile2: '#3D2F3C',
    text: '#F6F0F6',
    body: '#E4DBE4',
    muted: '#B7AAB7',
    faint: '#A191A0',
    fainter: '#897988',
    onAccent: '#171217',
    onDeep: '#FFFFFF',
    overlay: '#FFFFFF',
    shade: '#000000',
    well: '#0A070A',
    warning: '#FB923C',
    success: '#6EE7B7',
    danger: '#EF4444',
    answer: '#16A34A',
    waveOff: '#4A5A54',
    stripeA: '#2A1F29',
    stripeB: '#251B24',
    violet: '#6545B8',
    moonTile: '#2A2440',
    moonInk: '#C4B5FD',
    homeHeader: ['#3B2A3A', '#231A22', '#171217'],
    hero: ['#35233A', '#251A25', '#1F171F'],
    sheetTop: ['#2E2230', '#1C151C'],
  },
  light: {
    page: '#FFFFFF',
    pageDeep: '#F2EDF1',
    raised: '#FFFFFF',
    raised2: '#FFFFFF',
    field: '#FFFFFF',
    sunken: '#EFE8EE',
    tile: '#F1EAF0',
    tile2: '#E2D9E1',
    text: '#1D161C',
    body: '#3A3140',
    muted: '#6B6170',
    faint: '#8E8592',
    fainter: '#8E8592',
    onAccent: '#171217',
    onDeep: '#FFFFFF',
    overlay: '#1D161C',
    warning: '#FB923C',
    success: '#047857',
    danger: '#EF4444',
    answer: '#16A34A',
    waveOff: '#4A5A54',
    stripeA: '#FFFFFF',
    stripeB: '#F1EBF0',
    violet: '#6545B8',
    moonTile: '#ECE9FB',
    moonInk: '#C4B5FD',
    homeHeader: ['#F1E4F0', '#FFFFFF', '#FFFFFF'],
    hero: ['#FFFFFF', '#D5D3D5', '#D4D3D4'],
    sheetTop: ['#FFFFFF', '#F7F3F6'],
    sheet: '#F7F3F6',
    checkinGreyA: '#D5D3D5',
    checkinGreyB: '#D4D3D4',
  },
} as const;

/** Plum is the default accent and has shades of its own, where the other eight share one rule. */
export const DEV2_PLUM = {
  base: '#D99AD6',
  text: '#E2AEDF',
  light: '#E6B3E3',
  lightest: '#F2C9EF',
  orb: '#E8B8E5',
  deep: '#7A3B78',
  wash2: '#3A1F39',
  wash: '#2A1729',
  lightWash: '#F3E1F2',
  lightWash2: '#EADAE9',
  lightText: '#8A3F87',
} as const;

/** The dark couples room in garnet. */
export const DEV2_GARNET = {
  page: '#34141A',
  pageDeep: '#250E13',
  raised: '#4A1C25',
  raised2: '#41181F',
  chip: '#511F29',
  rule: '#532730',
  ruleStrong: '#7D3B48',
  text: '#F8F2F3',
  body: '#E7C6CC',
  muted: '#D4BABF',
  faint: '#B0828B',
  accent: '#F08A9C',
  accentLight: '#F4A3B1',
  accentLightest: '#F9CCD4',
  onAccent: '#2E161B',
  wash: '#2E161B',
  hero: ['#5A2430', '#451B24', '#3A1820'],
  stripeA: '#4A1C25',
  stripeB: '#41181F',
} as const;

/** The grounds and inks that tell people apart. */
export const DEV2_TONES = {
  dark: {
    sage: { bg: '#0F2A22', fg: '#6EE7B7' },
    rose: { bg: '#3A2214', fg: '#FDBA74' },
    sand: { bg: '#33280F', fg: '#FDE68A' },
    ink: { bg: '#EEEEF1', fg: '#0E0E10' },
    gold: { bg: '#3A1F39', fg: '#E2AEDF' },
    neutral: { bg: '#2C2C30', fg: '#8C8C93' },
  },
  light: {
    sage: { bg: '#D1FAE5', fg: '#047857' },
    rose: { bg: '#FFEDD5', fg: '#B4344D' },
    sand: { bg: '#FEF3C7', fg: '#92400E' },
    ink: { bg: '#0E0E10', fg: '#FFFFFF' },
    gold: { bg: '#F3E1F2', fg: '#8A3F87' },
    neutral: { bg: '#ECECEF', fg: '#6B6170' },
  },
} satisfies Record<string, Record<ToneKey, { bg: string; fg: string }>>;

/**
 * The dot of a feeling is the same in both themes; only ground and ink change. In the dark theme
 * the ink equals the dot. The first four repeat pairs of `DEV2_TONES`: steady is sage, wired is
 * rose, tender is gold and buzzing is sand. The other four share one ground and, in the light
 * theme, one ink: `field` in the dark, `tile` and `body` in the light, as in `DEV2_BASE`. All
 * these are copies, not references, so a change to a tone or a base colour has to be repeated here
 * by hand.
 */
export const DEV2_FEELINGS = {
  dark: {
    steady: { dot: '#6EE7B7', bg: '#0F2A22', fg: '#6EE7B7' },
    wired: { dot: '#FDBA74', bg: '#3A2214', fg: '#FDBA74' },
    tender: { dot: '#E2AEDF', bg: '#3A1F39', fg: '#E2AEDF' },
    buzzing: { dot: '#FDE68A', bg: '#33280F', fg: '#FDE68A' },
    frayed: { dot: '#FB923C', bg: '#221A22', fg: '#FB923C' },
    low: { dot: '#93A5D6', bg: '#221A22', fg: '#93A5D6' },
    flat: { dot: '#A1A1AA', bg: '#221A22', fg: '#A1A1AA' },
    calm: { dot: '#7DD3FC', bg: '#221A22', fg: '#7DD3FC' },
  },
  light: {
    steady: { dot: '#6EE7B7', bg: '#D1FAE5', fg: '#047857' },
    wired: { dot: '#FDBA74', bg: '#FFEDD5', fg: '#B4344D' },
    tender: { dot: '#E2AEDF', bg: '#F3E1F2', fg: '#8A3F87' },
    buzzing: { dot: '#FDE68A', bg: '#FEF3C7', fg: '#92400E' },
    frayed: { dot: '#FB923C', bg: '#F1EAF0', fg: '#3A3140' },
    low: { dot: '#93A5D6', bg: '#F1EAF0', fg: '#3A3140' },
    flat: { dot: '#A1A1AA', bg: '#F1EAF0', fg: '#3A3140' },
    calm: { dot: '#7DD3FC', bg: '#F1EAF0', fg: '#3A3140' },
  },
} as const;

/** The rose in the ground of a call. */
export const DEV2_CALL_ROSE = '#A8324A';

/** The couples room and its shared video. */
export const DEV2_COUPLES = {
  leave: '#FED7AA',
  videoStripe: '#1E0C10',
  videoShade: '#14080A',
  switchWell: '#0A0406',
  meStripes: ['#3A1F39', '#331B32'],
  meTone: { bg: '#3A1F39', fg: '#E2AEDF' },
  toggleOn: '#D99AD6',
  toggleKnob: '#171217',
  videoText: '#F8F2F3',
  videoBody: '#E7C6CC',
  videoTrack: '#FFFFFF',
} as const;

/** What the couples room and calls show in both themes. */
export const DEV2_COUPLES_ALL = {
  orbPlum: '#7A3B78',
  orbViolet: '#6545B8',
  leaveDark: '#F87171',
  leaveLight: '#DC2626',
  verified: '#6EE7B7',
  verifiedLight: '#047857',
} as const;

/** The light couples room, the same in every accent. */
export const DEV2_COUPLES_LIGHT = {
  page: '#FFFFFF',
  pageDeep: '#D5D2D2',
  raised: '#DBD4D5',
  raised2: '#D9D3D4',
  chip: '#DCD4D6',
  text: '#4A3F4E',
  body: '#4A3F4E',
  muted: '#6B6170',
  accentText: '#8A2E44',
  accentWord: '#B4344D',
  meTone: { bg: '#F3E1F2', fg: '#8A3F87' },
  meStripes: ['#F3E1F2', '#EADAE9'],
  toggleKnob: '#F7F3F6',
  groundAlpha: 0.14,
} as const;

/**
 * Each theme has its own pair because one pair can't serve both pages. The dark `important`
 * reaches about 10.5 to 1 on the dark page but only about 1.8 on white, while the light one
 * reaches about 4.6 there. That is barely above the 4.5 of `WCAG_BODY`, so a slightly lighter
 * shade would fall below it.
 */
export const DEV2_CALENDAR = {
  dark: { weekend: '#C7B4F5', important: '#F4B860' },
  light: { weekend: '#5B3FA8', important: '#B0600A' },
} as const;
