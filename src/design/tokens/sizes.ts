// All sizes are in dp.

/** The steps of spacing. `gutter`, the side margin of a screen, stands in place of a step 12. */
export const space = {
  0: 0,
  1: 2,
  2: 4,
  3: 6,
  4: 8,
  5: 9,
  6: 11,
  7: 13,
  8: 14,
  9: 16,
  10: 18,
  11: 20,
  gutter: 22,
  13: 26,
};

export const radius = { sm: 8, md: 12, lg: 18, xl: 22, pill: 28, sheet: 28, full: 999 };

export const control = {
  spinner: 14,
  ringStroke: 3,
  barHeight: 4,
  dot: 5,
  buttonMinHeight: 46,
  chipMinHeight: 34,
  touchMin: 44,
  iconButtonCompact: 36,
  toggleWidth: 40,
  toggleHeight: 23,
  toggleKnob: 15,
  toggleInset: 3,
  codeBoxHeight: 56,
  tabBarHeight: 62,
  tabCentre: 54,
  hitSlop: 8,
  hairline: 1,
  quoteBar: 3,
};

/** The pointy-top hexagon: height over width, and the corners as fractions of both, clockwise from the top. */
export const hex = {
  ratio: 1.128,
  points: [
    [0.5, 0],
    [0.933, 0.25],
    [0.933, 0.75],
    [0.5, 1],
    [0.067, 0.75],
    [0.067, 0.25],
  ] satisfies [number, number][],
};

/** Glyphs. All controls of one row share one size. */
export const icon = {
  /** Inside small text. */
  xs: 13,
  /** In compact buttons and at the end of a row. */
  sm: 16,
  /** In standard buttons and tabs. */
  md: 19,
  lg: 23,
  /** In empty states. */
  xl: 26,
};

export const iconButton = { standard: control.touchMin, compact: control.iconButtonCompact };

export const layout = {
  screenEdge: space.gutter,
  sectionGap: space[13],
  cardPadding: space[9],
  cardRadius: radius.lg,
  rowGap: space[8],
  bubblePadX: space[8],
  bubblePadY: space[5],
  messageGap: space[8],
  runGap: space[1],
  headerPadY: space[5],
  headerGap: space[6],
  controlGap: space[4],
};

/** What to add on each side of a control, so that a finger finds it. */
export function slopFor(size: number): number {
  return Math.max(0, Math.ceil((control.touchMin - size) / 2));
}
