export const radius = {
  bar: 2,
  xs: 4,
  tile: 12,
  md: 16,
  bubble: 18,
  card: 20,
  lg: 22,
  xl: 28,
  pillBar: 32,
  pill: 999,
};

export const space = {
  gutter: 22,
  sheetGutter: 20,
  cardPad: 14,
  cardPadX: 16,
  rowPadY: 12,
  rowPadX: 14,
  sectionTop: 28,
  afterHeadline: 20,
  cardGap: 12,
  g2: 2,
  g4: 4,
  g5: 5,
  g6: 6,
  g8: 8,
  g10: 10,
  g12: 12,
  g14: 14,
  g16: 16,
  g18: 18,
};

export const size = {
  primary: 52,
  input: 52,
  statusBar: 44,
  composer: 44,
  iconButton: 38,
  segment: 40,
  rowIcon: 34,
  close: 34,
  check: 26,
  radio: 22,
  tabBar: 62,
  tabPillW: 52,
  tabPillH: 28,
  tabCentre: 54,
  tabCentreLift: 16,
  tabIcon: 19,
  meHexW: 26,
  meHexH: 29,
  pillBar: 64,
  pillOrb: 50,
  toggleW: 46,
  toggleH: 28,
  toggleKnob: 22,
  handleW: 36,
  handleH: 4,
};

/** The side of the square on which the stripes repeat. */
export const STRIPE_TILE = 22.6;

/** How far the orb of the tab bar dims while its menu is open. */
export const ORB_OPEN_DIM = 0.35;

export const loop = {
  /** Rings that grow out of a point; the second starts `offset` later. */
  pulse: { duration: 2400, offset: 1200, from: 0.4, to: 2.6, opacity: 0.7, ring: 60 },
  drift: { amplitude: 4, durations: [5000, 6500] },
  /** Between items that enter one after another. */
  stagger: 28,
} as const;
