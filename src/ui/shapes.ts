/**
 * The things that the icons show, each drawn once as an SVG path in a box of 24 by 24. They are lines about 1.7 wide
 * with round ends; only the ones that say so are areas.
 */

const n = (value: number) => Number(value.toFixed(2));
/**
 * Starts at the leftmost point and goes round in two half circles, since one arc that ends where
 * it began draws nothing. For example, ring(12, 12, 3) gives M9 12a3 3 0 1 1 6 0a3 3 0 1 1 -6 0z.
 * The n cuts off the long decimals that a subtraction can leave.
 */
export const ring = (x: number, y: number, r: number) =>
  `M${n(x - r)} ${y}a${r} ${r} 0 1 1 ${2 * r} 0a${r} ${r} 0 1 1 ${-2 * r} 0z`;
/**
 * Goes clockwise from just after the top left corner. Each side is shortened by its two corners:
 * box(5, 4, 5, 16, 1.3) runs 5 - 2.6 = 2.4 along the top and 16 - 2.6 = 13.4 down the side. The
 * radius r may be at most half the shorter side, or that side turns negative and runs backwards.
 */
export const box = (x: number, y: number, width: number, height: number, r: number) =>
  `M${n(x + r)} ${y}h${n(width - 2 * r)}a${r} ${r} 0 0 1 ${r} ${r}v${n(height - 2 * r)}a${r} ${r} 0 0 1 ${-r} ${r}` +
  `h${n(2 * r - width)}a${r} ${r} 0 0 1 ${-r} ${-r}v${n(2 * r - height)}a${r} ${r} 0 0 1 ${r} ${-r}z`;
/** As wide as the line. */
export const dot = (x: number, y: number) => `M${x} ${y}h.01`;
/** A larger dot. Its middle is drawn too, or a thin line would leave a hole. */
export const spot = (x: number, y: number, r: number) => ring(x, y, r) + dot(x, y);

// Signs
export const chevronLeft = 'M15 6l-6 6 6 6';
export const chevronRight = 'M9 6l6 6-6 6';
export const chevronDown = 'M6 9l6 6 6-6';
export const chevronUp = 'M6 15l6-6 6 6';
export const doubleChevronUp = 'M6 12l6-6 6 6M6 18l6-6 6 6';
export const arrowRight = 'M5 12h14M13 6l6 6-6 6';
export const cross = 'M6 6l12 12M18 6L6 18';
export const minus = 'M5 12h14';
export const plus = 'M5 12h14M12 5v14';
export const tick = 'M5 12.6l4.2 4.2L19 7';
/**
 * Laid over another shape to cross it out, from 4 4 to 20 20.
 */
const strike = 'M4 4l16 16';

// People and feelings
export const person = `${ring(12, 7.5, 4)}M4.5 20.5a7.5 6 0 0 1 15 0`;
export const personPlus = `${ring(9.5, 7.8, 3.6)}M3 19.8a6.5 5.4 0 0 1 13 0M18.5 8v6M15.5 11h6`;
/**
 * The strokes join at 14 9.4 and at 10.6 14.4. The first reaches 14 9.4 by relative steps, so a
 * change to its early numbers pulls the joint apart.
 */
export const runner = `${ring(15.6, 4.6, 1.9)}M6 11.2l3.4-3 4.6 1.2 2.4 3.2 3.4-.4M14 9.4l-3.4 5 3.8 2.8-1 4.3M10.6 14.4l-1.8 3.4H4.6`;
export const heart = 'M12 20.3c-5.6-3.7-9-7.2-9-11.2a4.9 4.9 0 0 1 9-2.7 4.9 4.9 0 0 1 9 2.7c0 4-3.4 7.5-9 11.2z';
export const star =
  'M11.2 3.6a.9.9 0 0 1 1.6 0l2.2 4.9 5.2.7a.9.9 0 0 1 .5 1.5l-3.8 3.7.9 5.3a.9.9 0 0 1-1.3 1L12 18.1l-4.5 2.6a.9.9 0 0 1-1.3-1l.9-5.3-3.8-3.7a.9.9 0 0 1 .5-1.5l5.2-.7z';
export const flame =
  'M12.5 3c.4 3.6 5.9 5.8 5.9 11.3a6.4 6.4 0 0 1-12.8 0c0-2.6 1.2-4.4 2.6-5.8.3 1.6 1 2.5 2 2.9C9.8 8 10.6 5 12.5 3z';
/**
 * The flame's bottom is a half circle of radius 6.4 about 12 14.3, so its lowest point is at 14.3
 * + 6.4 = 20.7. The tongue starts and ends right there.
 */
export const flameWithTongue = `${flame}M12 20.7a2.8 2.8 0 0 1-2.8-2.8c0-1.8 1.6-2.5 2.8-4.2 1.2 1.7 2.8 2.4 2.8 4.2a2.8 2.8 0 0 1-2.8 2.8z`;

// Talking
export const roundBubble = 'M4 20.3l1.3-4.5a8.5 8.5 0 1 1 3.4 3.1z';
/**
 * The outline stops at 8 16 and z closes it to the start at 4 20; that slanting line is the tail.
 */
export const squareBubble = 'M4 20V7a2 2 0 0 1 2-2h12a2 2 0 0 1 2 2v7a2 2 0 0 1-2 2H8z';
/** Lying on its side, pads down, and turned about its middle. */
function drawHandset(x: number, y: number, turn: number): string {
  // The turn comes in degrees. As y grows downwards in SVG, a positive turn is clockwise.
  const cos = Math.cos((turn * Math.PI) / 180);
  const sin = Math.sin((turn * Math.PI) / 180);
  // Turns a point given from the handset's middle, then moves it to x y. For the handset at 10.9
  // 13.1, turned by -135, the point 10.2 1.2 becomes 4.54 5.04.
  const to = (right: number, down: number) => `${n(x + right * cos - down * sin)} ${n(y + right * sin + down * cos)}`;
  // Runs along the inner curve from left to right, round the right pad, back over the outer curve
  // and round the left pad. The commands are capitals because the points are absolute. All arcs
  // are parts of circles, so only their end points need turning; radii and flags stay as they are.
  return (
    `M${to(-3.4, 0.4)}A9 9 0 0 1 ${to(3.4, 0.4)}` +
    `L${to(4, 3)}A1.8 1.8 0 0 0 ${to(5.8, 4.4)}L${to(8.4, 4.4)}A1.8 1.8 0 0 0 ${to(10.2, 2.6)}` +
    `L${to(10.2, 1.2)}A3.4 3.4 0 0 0 ${to(9, -1.3)}A14 14 0 0 0 ${to(-9, -1.3)}A3.4 3.4 0 0 0 ${to(-10.2, 1.2)}` +
    `L${to(-10.2, 2.6)}A1.8 1.8 0 0 0 ${to(-8.4, 4.4)}L${to(-5.8, 4.4)}A1.8 1.8 0 0 0 ${to(-4, 3)}z`
  );
}
export const handset = drawHandset(10.9, 13.1, -135);
export const handsetDown = drawHandset(12, 12.1, 0);
/**
 * The lens starts and ends on the box's right edge, at 3 + 13 = 16, so that edge closes it.
 */
export const videoCamera = `${box(3, 6, 13, 12, 2.5)}M16 10.7l5-3v8.6l-5-3`;
const cameraBody = 'M5 7.5h2.3l1.6-2.6h6.2l1.6 2.6H19a2 2 0 0 1 2 2v8a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2v-8a2 2 0 0 1 2-2z';
export const camera = `${cameraBody}${ring(12, 13.2, 3.5)}`;
export const cameraFlip = `${cameraBody}M8.7 12.7a3.4 3.4 0 0 1 6-1.6M15.3 8.9v2.4h-2.4M15.3 13.9a3.4 3.4 0 0 1-6 1.6M8.7 17.7v-2.4h2.4`;
/**
 * The radius is half the width, so the top has no straight part and both ends are half circles.
 */
const capsule = box(9, 3, 6, 11, 3);
export const microphone = `${capsule}M5 11a7 7 0 0 0 14 0M12 18v3`;
/**
 * The holder under the capsule is drawn in two pieces, leaving a gap from 13.8 17.8 to 18.5 13.6.
 * The strike passes through it at about 16.4 16.4.
 */
export const microphoneOff = `${capsule}M5 11a7 7 0 0 0 8.8 6.8M19 11a7 7 0 0 1-.5 2.6M12 18v3${strike}`;
const membrane = 'M5 9h2.5L12 5.2v13.6L7.5 15H5a1.5 1.5 0 0 1-1.5-1.5v-3A1.5 1.5 0 0 1 5 9z';
export const loudspeaker = `${membrane}M15.5 9.2a4 4 0 0 1 0 5.6M18.2 6.5a7.8 7.8 0 0 1 0 11`;
export const loudspeakerOff = `${membrane}M15.8 9.4l5.2 5.2M21 9.4l-5.2 5.2`;
/**
 * The band comes down to 17 along the outer edges of the cups, at 4 and 20, so it joins them
 * without a seam.
 */
export const headphones = `M4 17v-4a8 8 0 0 1 16 0v4${box(4, 13.5, 4, 6.5, 1.6)}${box(16, 13.5, 4, 6.5, 1.6)}`;
export const letterT = 'M5.5 7.5V5h13v2.5M12 5v14M9 19h6';
export const envelope = `${box(3, 5, 18, 14, 2.5)}M4.2 7.2l7.8 5.8 7.8-5.8`;
export const paperPlane = 'M20.5 3.5L14.5 20.5l-3.8-7.2-7.2-3.8zM10.7 13.3l9.8-9.8';
export const chainLinks =
  'M10.3 13.7a4.2 4.2 0 0 0 5.94 0l3-3a4.2 4.2 0 0 0-5.94-5.94l-1.2 1.2M13.7 10.3a4.2 4.2 0 0 0-5.94 0l-3 3a4.2 4.2 0 0 0 5.94 5.94l1.2-1.2';

// Things
export const house =
  'M4 11a2 2 0 0 1 .7-1.5l6-5.1a2 2 0 0 1 2.6 0l6 5.1A2 2 0 0 1 20 11v7.2a2 2 0 0 1-2 2h-3.2v-5a1 1 0 0 0-1-1h-3.6a1 1 0 0 0-1 1v5H6a2 2 0 0 1-2-2z';
export const waves = `${ring(12, 12, 2)}M8 7.9a5.8 5.8 0 0 0 0 8.2M16 7.9a5.8 5.8 0 0 1 0 8.2M5.2 5.1a9.7 9.7 0 0 0 0 13.8M18.8 5.1a9.7 9.7 0 0 1 0 13.8`;
export const sun = `${ring(12, 12, 3.8)}M12 2.8v2M12 19.2v2M2.8 12h2M19.2 12h2M5.5 5.5l1.4 1.4M17.1 17.1l1.4 1.4M18.5 5.5l-1.4 1.4M6.9 17.1l-1.4 1.4`;
export const moon = 'M20.7 13.6A8.8 8.8 0 1 1 10.4 3.3a7 7 0 0 0 10.3 10.3z';
export const cog = `M10.3 5.3L10.7 2.9 13.3 2.9 13.7 5.3 15.6 6.1 17.5 4.7 19.3 6.5 17.9 8.4 18.7 10.3 21.1 10.7 21.1 13.3 18.7 13.7 17.9 15.6 19.3 17.5 17.5 19.3 15.6 17.9 13.7 18.7 13.3 21.1 10.7 21.1 10.3 18.7 8.4 17.9 6.5 19.3 4.7 17.5 6.1 15.6 5.3 13.7 2.9 13.3 2.9 10.7 5.3 10.3 6.1 8.4 4.7 6.5 6.5 4.7 8.4 6.1z${ring(12, 12, 3)}`;
/**
 * The slanted rays step 2.83 each way, which makes them 4 long like the upright ones.
 */
export const burst =
  'M12 3v4M12 17v4M3 12h4M17 12h4M5.64 5.64l2.83 2.83M15.53 15.53l2.83 2.83M18.36 5.64l-2.83 2.83M8.47 15.53l-2.83 2.83';
export const pin = `M12 21c-4.3-4-7-7.5-7-11a7 7 0 0 1 14 0c0 3.5-2.7 7-7 11z${ring(12, 10, 2.5)}`;
export const foldedMap = 'M9 4.5L3.5 6.8v12.7L9 17.2l6 2.3 5.5-2.3V4.5L15 6.8zM9 4.5v12.7M15 6.8v12.7';
/**
 * The shaft starts on the ring's rim: 3.2 across and 3.2 up from its middle is about 4.5, the
 * radius.
 */
export const key = `${ring(8, 16, 4.5)}M11.2 12.8L20 4M16.5 7.5l3 3`;
export const padlock = `${box(5, 10.5, 14, 10, 2)}M8 10.5V7.5a4 4 0 0 1 8 0v3`;
export const eye = `M2.5 12C5 7.5 8.2 5 12 5s7 2.5 9.5 7c-2.5 4.5-5.7 7-9.5 7s-7-2.5-9.5-7z${ring(12, 12, 3)}`;
export const eyeShut = `${eye}${strike}`;
export const bell = 'M6 9a6 6 0 0 1 12 0v4.2c0 1.4 2 2.4 2 4H4c0-1.6 2-2.6 2-4zM10.2 20.2a2 2 0 0 0 3.6 0';
export const shield = 'M12 3l7.5 2.8v5.7c0 4.6-3 7.8-7.5 9.5-4.5-1.7-7.5-4.9-7.5-9.5V5.8z';
export const battery = `${box(2.5, 7, 16, 10, 2)}M21.5 10v4`;
export const phone = `${box(7, 2.5, 10, 19, 2.5)}M10.7 18.2h2.6`;
export const bin =
  'M4 7h16M9 7V4.5a1 1 0 0 1 1-1h4a1 1 0 0 1 1 1V7M6 7l.9 11.7a2 2 0 0 0 2 1.8h6.2a2 2 0 0 0 2-1.8L18 7';
/**
 * The icing is four waves of 4 each, which together span the box's width of 16.
 */
export const cake = `${box(4, 9.5, 16, 11, 2)}M12 9.5v-4M4 14.5c1.3 1.5 2.7 1.5 4 0 1.3 1.5 2.7 1.5 4 0 1.3 1.5 2.7 1.5 4 0 1.3 1.5 2.7 1.5 4 0`;
export const die = `${box(4, 4, 16, 16, 3)}${spot(8.8, 8.8, 0.4)}${spot(15.2, 15.2, 0.4)}`;
export const gift = `${box(4, 9, 16, 11, 2)}M4 13h16M12 9v11M12 9c-1-3.3-2.7-5.5-4.7-5.5a2.2 2.2 0 0 0-2 2.7C5.7 8 8.5 9 12 9zM12 9c1-3.3 2.7-5.5 4.7-5.5a2.2 2.2 0 0 1 2 2.7C18.3 8 15.5 9 12 9z`;
export const screen = `${box(3, 5, 18, 12, 2)}M8 21h8`;
export const calendar = `${box(4, 5, 16, 15, 2)}M4 10h16M9 3v4M15 3v4`;
export const stopwatch = `${ring(12, 13, 8)}M12 9v4l2 2M10 2h4`;
export const magnifier = `${ring(11, 11, 7)}M16 16l4 4`;
export const paintPalette = `${ring(12, 12, 9)}${spot(8, 10, 1)}${spot(12, 7, 1)}${spot(16, 10, 1)}`;
export const target = `${ring(12, 12, 8)}${ring(12, 12, 3)}`;
export const markDot = ring(12, 12, 3);
export const lowBox = `${box(4, 13, 16, 7, 2)}M12 5v4`;
/**
 * After z the pen is back at the start, 14 2.5, so v5h5 draws the folded corner from there to 19
 * 7.5, where the cut edge began.
 */
export const page = 'M14 2.5H7a2 2 0 0 0-2 2v15a2 2 0 0 0 2 2h10a2 2 0 0 0 2-2v-12zv5h5';
export const picture = `${box(3, 4.5, 18, 15, 2.5)}${ring(8.5, 9.7, 1.6)}M3.5 17.5l4.3-3.6a1.8 1.8 0 0 1 2.3 0l5.4 4.6M13 16.4l2.8-2.4a1.8 1.8 0 0 1 2.3 0l2.7 2.3`;

// Moving things about
export const shareUp =
  'M12 14.5v-11M7.5 8L12 3.5 16.5 8M8 11.5H6.5a2 2 0 0 0-2 2v5a2 2 0 0 0 2 2h11a2 2 0 0 0 2-2v-5a2 2 0 0 0-2-2H16';
export const saveDown = 'M12 3.5v11M7.5 10l4.5 4.5 4.5-4.5M4.5 15.5v3a2 2 0 0 0 2 2h11a2 2 0 0 0 2-2v-3';
export const exportDown = 'M12 3v12M7 10l5 5 5-5M5 20h14';
export const leave = 'M14 4h3a2 2 0 0 1 2 2v12a2 2 0 0 1-2 2h-3M15 12H4M8 8l-4 4 4 4';
/**
 * The sheet behind is left open where the front one would cover it.
 */
export const copy = `${box(8.5, 8.5, 12, 12, 2.5)}M5.5 15.5a2 2 0 0 1-2-2V6A2.5 2.5 0 0 1 6 3.5h7.5a2 2 0 0 1 2 2`;
export const scanFrame =
  'M3.5 8V6A2.5 2.5 0 0 1 6 3.5h2M16 3.5h2A2.5 2.5 0 0 1 20.5 6v2M20.5 16v2a2.5 2.5 0 0 1-2.5 2.5h-2M8 20.5H6A2.5 2.5 0 0 1 3.5 18v-2M3.5 12h17';
export const qrCode = `${box(3.5, 3.5, 7, 7, 1.5)}${box(13.5, 3.5, 7, 7, 1.5)}${box(3.5, 13.5, 7, 7, 1.5)}M13.5 13.5h2.5v2.5h-2.5z${dot(20.5, 13.5)}${dot(13.5, 20.5)}M20.5 17v3.5H17`;
export const codeField = `${box(2.5, 6.5, 19, 11, 3)}${dot(7.5, 12)}${dot(12, 12)}${dot(16.5, 12)}`;
export const wirelessOff = `M2.5 9a13.5 13.5 0 0 1 19 0M5.8 12.5a8.8 8.8 0 0 1 12.4 0M9 16a4.2 4.2 0 0 1 6 0${dot(12, 19.3)}${strike}`;
/**
 * One unbroken stroke: the V3 draws the upright between the two slanting lines.
 */
export const bluetooth = 'M7 7.5l10 9-5 4.5V3l5 4.5-10 9';
/**
 * The second half is the first turned by 180 degrees about 12 12, so 20 9 answers to 4 15. Change
 * both together.
 */
export const sync = 'M4 12a8 8 0 0 1 14-5.3L20 9M20 4v5h-5M20 12a8 8 0 0 1-14 5.3L4 15M4 20v-5h5';
export const rewind = 'M11 5v14l-9-7zM22 5v14l-9-7z';
/**
 * Mirrors rewind about x = 12, so its 11 and 22 become 13 and 2.
 */
export const forward = 'M13 5v14l9-7zM2 5v14l9-7z';
export const dotsDown = `${spot(12, 6, 1)}${spot(12, 12, 1)}${spot(12, 18, 1)}`;
/** In a box of 16 by 10. */
export const doubleTick = 'M1.2 5.4l3 2.9L10.4 1.7M7.6 7.6l.7.7 6.5-6.6';

// Areas
export const play = 'M6.9 5.2a1.3 1.3 0 0 1 1.95-1.13l11.6 6.8a1.3 1.3 0 0 1 0 2.26l-11.6 6.8a1.3 1.3 0 0 1-1.95-1.13z';
export const pause = `${box(5, 4, 5, 16, 1.3)}${box(14, 4, 5, 16, 1.3)}`;
/**
 * These are filled as areas, so plain rings do and no middle dot is needed.
 */
export const dotsAcross = `${ring(5, 12, 1.7)}${ring(12, 12, 1.7)}${ring(19, 12, 1.7)}`;
/** With room for a thin outline. */
export const playMark = 'M8 5.5l11 6.5-11 6.5z';
