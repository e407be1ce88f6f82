/*
 * What the ground of a chat shows, each drawn once in a box of 24 by 24 as lines that are never filled. The tile picks
 * them by their place here, so another order makes another tile.
 */

const short = (value: number) => Number(value.toFixed(2));

/** Moves every point of an outline around 0 0, after making it this much larger. */
const put = (outline: string, x: number, y: number, scale: number): string =>
  outline.replace(
    /(-?[\d.]+) (-?[\d.]+)/g,
    (_, right, down) => `${short(x + right * scale)} ${short(y + down * scale)}`,
  );

/**
 * The outline starts at the leftmost point, goes half way round to the rightmost, and returns by
 * the other side. It takes two arcs because SVG leaves out an arc that ends where it starts.
 * `circle(12, 12, 9)` gives `M3 12 a9 9 0 1 0 18 0 a9 9 0 1 0 -18 0`.
 */
export function circle(x: number, y: number, r: number): string {
  // Both halves turn the same way, so one beginning serves for both, and only the sign of the step
  // to the end differs.
  const half = `a${r} ${r} 0 1 0`;
  // Rounded because a difference can pick up a float's noise: 15.2 - 0.8 would be written as
  // 14.399999999999999.
  return `M${short(x - r)} ${y} ${half} ${2 * r} 0 ${half} ${-2 * r} 0`;
}

/**
 * Lies around 0 0 and is 18 wide, from -9 to 9. `put` takes each pair of numbers for a point, so
 * an outline meant for it may hold only absolute commands made of points, such as M, C and Q. The
 * radii and flags of an arc would be moved as if they were places, and the single number of an H
 * or V would be missed.
 */
const HEART =
  'M0 8 C0 8 -9 2.5 -9 -3.2 C-9 -6 -6.8 -8 -4.4 -8 C-2.5 -8 -1 -6.9 0 -5.4 ' +
  'C1 -6.9 2.5 -8 4.4 -8 C6.8 -8 9 -6 9 -3.2 C9 2.5 0 8 0 8 Z';
/**
 * Divides by the outline's own width of 18. The heart on the card is 9 wide, so its scale is 0.5,
 * and its tip at 0 8 lands on 12 16.
 */
export const heart = (x: number, y: number, width: number) => put(HEART, x, y, width / 18);

/**
 * Four points, each 9 from the middle. The control points lie only 1 from the axes, which pulls
 * the sides inwards.
 */
const SPARKLE = 'M0 -9 Q1 -1 9 0 Q1 1 0 9 Q-1 1 -9 0 Q-1 -1 0 -9 Z';
/**
 * The reach goes from the middle to a point, so it is half of the width, unlike the size that
 * `heart` takes. With a reach of 3 around 18 6, the top point lands on 18 3.
 */
const sparkle = (x: number, y: number, reach: number) => put(SPARKLE, x, y, reach / 9);

/** With round corners. */
function box(left: number, top: number, right: number, bottom: number, r: number): string {
  // A quarter turn, clockwise on the screen. Its end is relative, so the same beginning fits all
  // four corners, and the signs after it say which one is rounded.
  const corner = `a${r} ${r} 0 0 1`;
  // Starts just after the top left corner and goes round clockwise. `box(3, 3, 21, 21, 3)` begins
  // `M6 3 H18 a3 3 0 0 1 3 3 V18`. The radius must not exceed half of the shorter side, or an edge
  // would run backwards.
  return (
    `M${left + r} ${top} H${right - r} ${corner} ${r} ${r} V${bottom - r} ${corner} ${-r} ${r} ` +
    `H${left + r} ${corner} ${-r} ${-r} V${top + r} ${corner} ${r} ${-r} Z`
  );
}

/**
 * The outline that the round faces, the question, the donut and the clock share. It runs from 3 to
 * 21, so what belongs inside must keep within that.
 */
const ring = circle(12, 12, 9);
const hexagon = 'M12 2.5 L20.2 7.25 V16.75 L12 21.5 L3.8 16.75 V7.25 Z';
/**
 * Both lie 3.2 from the middle line. The wink can't use them, as one of its eyes is a curve.
 */
const openEyes = `${circle(8.8, 10, 0.8)} ${circle(15.2, 10, 0.8)}`;

/**
 * Capital letters in a path give places in the box, small ones give steps from the last point. As
 * nothing is filled, nothing hides what lies behind it, so a shape at the back has to leave out
 * its covered stretch. The second of the two bubbles stops at 8 12.75, which is just where it
 * meets the tail of the first. Adding or removing a drawing also changes how many random numbers a
 * shuffle uses up, and with that the place of every drawing and dot in the tile.
 */
const drawings = {
  bubble: 'M4 5 h16 a2 2 0 0 1 2 2 v8 a2 2 0 0 1 -2 2 h-9 l-4 4 v-4 h-3 a2 2 0 0 1 -2 -2 v-8 a2 2 0 0 1 2 -2 z',
  typing: `M5 16.86 A10 7.5 0 1 1 8.5 18.53 L4 21 Z ${[8, 12, 16].map((x) => circle(x, 11.5, 0.8)).join(' ')}`,
  'two bubbles':
    'M3 3 h11 a2 2 0 0 1 2 2 v5 a2 2 0 0 1 -2 2 h-5 l-4 3 v-3 h-2 a2 2 0 0 1 -2 -2 v-5 a2 2 0 0 1 2 -2 z ' +
    'M16 8 h3 a2 2 0 0 1 2 2 v5 a2 2 0 0 1 -2 2 h-1 v3 l-4 -3 h-4 a2 2 0 0 1 -2 -2 v-2.25',
  hexagon,
  'hex face': `${hexagon} ${circle(9.3, 11, 0.8)} ${circle(14.7, 11, 0.8)} M9 14.5 Q12 17 15 14.5`,
  'hex pair': 'M8 3 L13.2 6 V12 L8 15 L2.8 12 V6 Z M13.2 10.6 L16 9 L21.2 12 V18 L16 21 L10.8 18 V13.4',
  heart: heart(12, 12, 18),
  'two hearts': `${heart(8, 8.5, 10)} ${heart(16.5, 16.5, 8)}`,
  star: 'M12 3 L14.6 9 L21 9.5 L16.1 13.7 L17.6 20 L12 16.6 L6.4 20 L7.9 13.7 L3 9.5 L9.4 9 Z',
  sparkle: sparkle(12, 12, 9),
  sparkles: `${sparkle(9, 11, 7)} ${sparkle(18, 6, 3)} M16 18 h4 M18 16 v4`,
  die: `${box(3, 3, 21, 21, 3)} ${circle(8, 8, 1)} ${circle(16, 8, 1)} ${circle(12, 12, 1)} ${circle(8, 16, 1)} ${circle(16, 16, 1)}`,
  'two dice':
    `${box(1, 9, 14, 22, 2)} ${circle(5, 13, 0.8)} ${circle(10, 18, 0.8)} ` +
    'M8 9 L13.6 3.4 a2 2 0 0 1 2.8 0 L21 8 a2 2 0 0 1 0 2.8 L14 17.8',
  'game pad':
    'M7 7 H17 C20 7 22 11 22 16.5 C22 18.7 19 19.3 17.8 17.3 L15.5 14 H8.5 L6.2 17.3 C5 19.3 2 18.7 2 16.5 C2 11 4 7 7 7 Z ' +
    `M5 11.5 h4 M7 9.5 v4 ${circle(16, 10.5, 0.9)} ${circle(18.5, 13, 0.9)}`,
  grid: `M9 3 V21 M15 3 V21 M3 9 H21 M3 15 H21 M4.5 4.5 l3 3 M7.5 4.5 l-3 3 ${circle(12, 12, 1.6)} ${circle(18, 18, 1.6)}`,
  card: `${box(4, 2, 20, 22, 2)} ${heart(12, 12, 9)}`,
  question: `${ring} M9.5 9.5 C9.5 6 14.7 6 14.7 9.3 C14.7 11.4 12 11.6 12 14 ${circle(12, 16.8, 0.6)}`,
  'music note': `M9 18 V5 L19 3 V16 ${circle(7, 18, 2)} ${circle(17, 16, 2)}`,
  headphones: `M4 15 V12 A8 8 0 0 1 20 12 V15 ${box(4, 14, 7, 20, 1)} ${box(17, 14, 20, 20, 1)}`,
  microphone: 'M9 5 a3 3 0 0 1 6 0 v6 a3 3 0 0 1 -6 0 z M5.5 11 a6.5 6.5 0 0 0 13 0 M12 17.5 V21 M9 21 H15',
  camera:
    'M5 7 H8 L9.5 4 H14.5 L16 7 H19 a2 2 0 0 1 2 2 V18 a2 2 0 0 1 -2 2 H5 a2 2 0 0 1 -2 -2 V9 a2 2 0 0 1 2 -2 z ' +
    `${circle(12, 13, 3.5)} ${circle(18, 9, 0.6)}`,
  phone: `${box(5, 2, 19, 22, 2)} M10.5 19 h3`,
  envelope: 'M3 6 H21 V18 H3 Z L12 13 L21 6',
  'paper plane': 'M2 11 L22 3 L15 21 L11 13 Z M11 13 L22 3',
  moon: 'M15 3 A9 9 0 1 0 21 15 A7 7 0 0 1 15 3 Z',
  sun:
    `${circle(12, 12, 4)} M12 2 v2.5 M12 19.5 V22 M2 12 h2.5 M19.5 12 H22 ` +
    'M4.93 4.93 l1.77 1.77 M17.3 17.3 l1.77 1.77 M19.07 4.93 l-1.77 1.77 M6.7 17.3 l-1.77 1.77',
  cloud: 'M7 18 A4 4 0 0 1 6.3 10.1 A6 6 0 0 1 17.8 10.1 A4 4 0 0 1 17 18 Z',
  planet: `${circle(12, 12, 5)} M8.19 8.76 A10 3.5 0 0 0 2 12 A10 3.5 0 0 0 22 12 A10 3.5 0 0 0 15.81 8.76`,
  bolt: 'M13 2 L5 13 H11 L10 22 L19 10 H13 Z',
  coffee:
    'M4 9 H16 V15 a5 5 0 0 1 -5 5 H9 a5 5 0 0 1 -5 -5 Z M16 10.5 h1.25 a2.75 2.75 0 0 1 0 5.5 H15.9 ' +
    'M8 3 c-1 1 1 2 0 3 M12 3 c-1 1 1 2 0 3',
  pizza: `M3 5 Q12 1 21 5 L12 22 Z M4.6 8 Q12 4.6 19.4 8 ${circle(10, 11, 1.2)} ${circle(14, 14, 1)}`,
  'ice cream': 'M7 10 A5 5 0 0 1 17 10 Z L12 22 L17 10 M10 10 L14.08 17 M14 10 L9.92 17',
  donut: `${ring} ${circle(12, 12, 3)} M7.2 8.4 l1.3 .9 M15 5.8 l.3 1.6 M17.9 13.4 l-1.5 .7 M9.4 18 l.4 -1.6`,
  cake:
    'M4 21 V15 a2 2 0 0 1 2 -2 H18 a2 2 0 0 1 2 2 V21 Z M4 16.5 q2 2.4 4 0 t4 0 t4 0 t4 0 ' +
    'M12 9 V13 M12 3.5 C13.6 5.2 13.6 7.5 12 7.5 S10.4 5.2 12 3.5 Z',
  gift:
    'M4 10 H20 V14 H4 Z M5 14 V21 H19 V14 M12 10 V21 ' +
    'M12 10 C10 4 5 4 6 7.5 C6.6 10 10 10 12 10 C14 10 17.4 10 18 7.5 C19 4 14 4 12 10 Z',
  balloon:
    'M5.5 9.75 a6.5 6.75 0 1 0 13 0 a6.5 6.75 0 1 0 -13 0 M12 16.5 l-1.2 2 h2.4 z M12 18.5 c-1.2 1.2 1.2 2.3 0 3.5',
  smile: `${ring} ${openEyes} M8 14 Q12 18 16 14`,
  wink: `${ring} M7.6 10 Q8.8 8.6 10 10 ${circle(15.2, 10, 0.8)} M9 15 Q12 17 15 15`,
  surprise: `${ring} ${openEyes} ${circle(12, 15, 1.6)}`,
  cat:
    'M6 3 L10 6.5 Q12 6 14 6.5 L18 3 C19.2 6 20.5 9.5 20 13 C19.5 17.5 16 20.5 12 20.5 C8 20.5 4.5 17.5 4 13 C3.5 9.5 4.8 6 6 3 Z ' +
    `${circle(9.5, 12, 0.8)} ${circle(14.5, 12, 0.8)} M11 15 H13 L12 16 Z M6.5 14 H2 M17.5 14 H22`,
  paw: `${circle(12, 15.5, 4)} ${circle(6, 10, 1.8)} ${circle(9.8, 6, 1.8)} ${circle(14.2, 6, 1.8)} ${circle(18, 10, 1.8)}`,
  ghost:
    'M5 21 V11 a7 7 0 0 1 14 0 V21 l-2.33 -2 l-2.33 2 l-2.34 -2 l-2.34 2 l-2.33 -2 z ' +
    `${circle(9.5, 11, 0.9)} ${circle(14.5, 11, 0.9)}`,
  flower:
    `${circle(12, 6.4, 2.6)} ${circle(17.3, 10.3, 2.6)} ${circle(15.3, 16.5, 2.6)} ${circle(8.7, 16.5, 2.6)} ` +
    `${circle(6.7, 10.3, 2.6)} ${circle(12, 12, 2.2)}`,
  sprout: 'M12 21 V11 M12 14 C7 14 4 12 4 7 C9 7 12 9 12 14 Z M12 11 C12 6.5 15 4 20 4 C20 9 17 11 12 11 Z',
  'pot plant':
    'M7 14 H17 L15.5 21 H8.5 Z M12 14 V9 M12 11.5 C8.5 11.5 6.5 9.8 6.5 6.5 C10 6.5 12 8.2 12 11.5 Z ' +
    'M12 9 C12 6 14 4.5 17.5 4.5 C17.5 7.5 15.5 9 12 9 Z',
  umbrella:
    'M3 12 A9 9 0 0 1 21 12 q-2.25 -2.4 -4.5 0 q-2.25 -2.4 -4.5 0 q-2.25 -2.4 -4.5 0 q-2.25 -2.4 -4.5 0 ' +
    'M12 12 V19 a2 2 0 0 1 -4 0',
  house: 'M3 11 L12 3 L21 11 M5 9.5 V21 H19 V9.5 M10 21 V15 H14 V21',
  clock: `${ring} M12 7 V12 L15.5 14`,
  book: 'M12 6 C10 4 6 4 3 5 V18.5 C6 17.5 10 18 12 20 C14 18 18 17.5 21 18.5 V5 C18 4 14 4 12 6 V20',
  glasses: `${circle(6.5, 13, 3.5)} ${circle(17.5, 13, 3.5)} M10 13 Q12 11 14 13 M3 13 L2 9 M21 13 L22 9`,
  rocket:
    'M12 2 C15.5 5 16.5 10 15.5 16 H8.5 C7.5 10 8.5 5 12 2 Z M8.1 12 L5.5 15 V19 L8.5 16 M15.9 12 L18.5 15 V19 L15.5 16 ' +
    `M10.5 19 Q12 22 13.5 19 ${circle(12, 9, 1.8)}`,
  gem: 'M7 4 H17 L21 9 L12 21 L3 9 Z M3 9 H21 M9.5 4 L8 9 L12 21 M14.5 4 L16 9 L12 21',
  ticket: 'M3 7 H21 V10 a2 2 0 0 0 0 4 V17 H3 V14 a2 2 0 0 0 0 -4 Z M14 8.5 v1.5 M14 11.25 v1.5 M14 14 v1.5',
  infinity: 'M12 12 C9 7 3 7 3 12 C3 17 9 17 12 12 C15 7 21 7 21 12 C21 17 15 17 12 12 Z',
  squiggle: 'M2 12 q2.5 -5 5 0 t5 0 t5 0 t5 0',
  zigzag: 'M2 14 l3 -4 l3 4 l3 -4 l3 4 l3 -4 l3 4',
};

/**
 * `d` is path data in the drawing's own box. The tile adds place, turn and scale beside it and
 * leaves the path as it is.
 */
export type Glyph = { name: string; d: string };

/**
 * Made once, as the tile compares these very objects to keep a drawing from following itself.
 * Names are unique, being keys of one object, so a list can use them as keys too. `Object.entries`
 * keeps the order in which they are written, except that a name like "7" would move to the front.
 */
export const GLYPHS: readonly Glyph[] = Object.entries(drawings).map(([name, d]) => ({ name, d }));
