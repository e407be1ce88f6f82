/** Game frames, answers and end sheets. The empty place among the confetti takes the accent of the game. */
export const DEV2_TRIVIA = {
  couplePage: '#1E0B10',
  coupleGlow2: '#8A2E44',
  shade: '#000000',
  onAccent: '#171217',
  ink: '#FFFFFF',
  right: '#6EE7B7',
  rightInk: '#0F2A22',
  rightText: '#10B981',
  wrong: '#F87171',
  wrongWash: '#EF4444',
  wrongInk: '#2A0A0A',
  danger: '#EF4444',
  scrim: '#050305',
  confetti: ['#6EE7B7', '#FDE68A', null, '#FFFFFF', '#93C5FD'],
  ttThis: { from: '#FDBA74', to: '#F08A9C', ink: '#2A0B12' },
} as const;

/** Draw and guess. Strokes name their ink by its number, from 1. */
export const DEV2_DRAW = {
  board: '#FFFFFF',
  inks: ['#1D161C', '#FDE68A', '#F87171', '#93C5FD', '#6EE7B7'],
  close: { wash: 'rgba(253,186,116,0.18)', rule: 'rgba(253,186,116,0.6)' },
  right: { wash: 'rgba(110,231,183,0.14)', rule: 'rgba(110,231,183,0.6)' },
} as const;

export const DEV2_BLOCKADE = {
  rival: '#F08A9C',
  rivalGoal: 'rgba(240,138,156,0.16)',
  path: 'rgba(110,231,183,0.32)',
  allowed: { wash: 'rgba(110,231,183,0.16)', ink: '#10B981' },
} as const;

/** The light look of the couple games. */
export const DEV2_GM_LIGHT = {
  page: '#FFFFFF',
  status: '#1D161C',
  title: '#6B6170',
  name: '#4A3F4E',
  overlay: '#1D161C',
  raised: '#DBD4D5',
  rule: '#532730',
  lit: '#DCD4D6',
  pit: '#D5D2D2',
  xInk: '#B4344D',
  oInk: '#B45309',
  oHex: '#FFEDD5',
  oHexInk: '#B4344D',
  youHex: '#F3E1F2',
  youHexInk: '#8A3F87',
} as const;

/** What the dark look takes besides the palette. */
export const DEV2_GM_DARK = {
  oInk: '#FDBA74',
  oHex: '#3A2214',
  oHexInk: '#FDBA74',
  youHex: '#3A1F39',
  youHexInk: '#E2AEDF',
  shadow: '#000000',
} as const;

/** The ayo board. */
export const DEV2_AYO = {
  black: '#000000',
  warm: '#FFE6BE',
  storeInk: '#FFF4E2',
} as const;

/** Truth or dare: who picked what, the choice, and the three stops of the card. */
export const DEV2_TOD = {
  dark: { lead: '#E4DBE4', strong: '#F6F0F6', card: ['#35233A', '#251A25', '#1F171F'] },
  light: { lead: '#3A3140', strong: '#1D161C', card: ['#FFFFFF', '#D5D3D5', '#D4D3D4'] },
} as const;

/** Hot and cold, and the banner that invites to it nearby. */
export const DEV2_HOTCOLD = {
  inside: '#6EE7B7',
  banner: '#171217',
  knobTop: '#F2C9EF',
  knob: '#D99AD6',
  cold: '#93C5FD',
  warm: '#FDBA74',
  hot: '#F87171',
  warmText: '#FB923C',
  hotInk: '#2A0B0B',
  disc: 'rgba(0,0,0,0.12)',
  onHot: '#FFFFFF',
} as const;
