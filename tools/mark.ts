import { writeFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import { format } from 'oxfmt';
import style from '../.oxfmtrc.json';
import { mark } from '../src/design/brand/mark';

// Draws the outlines of the mark. Run it by hand after a change to its numbers: npx tsx tools/mark.ts

const FILE = fileURLToPath(new URL('../src/design/brand/markOutlines.ts', import.meta.url));

type Point = [x: number, y: number];
/** Where it goes, after no, one or two control points: a line, a quadratic or a cubic curve. */
type Step = Point[];
type Bubble = typeof mark.back | typeof mark.front;

/** A quarter of a circle as a cubic curve has its control points this far from the corner, in radii. */
const ROUND = 1 - 0.5523;

/** The outline, drawn with the tail at the lower left and turned over for the other side. */
function outline({ x, y, w, h, r, tail, drop, side }: Bubble): Step[] {
  // The corner that the tip of the tail is rounded from. The curve stays inside it.
  const [tx, ty] = [-mark.tipOut - 0.79, h + drop];
  const steps: Step[] = [
    [[r, 0]],
    [[w - r, 0]],
    [
      [w - r * ROUND, 0],
      [w, r * ROUND],
      [w, r],
    ],
    [[w, h - r]],
    [
      [w, h - r * ROUND],
      [w - r * ROUND, h],
      [w - r, h],
    ],
    [[tail, h]],
    [
      [tail - 7, h],
      [tx + 10.8, ty - 1.26],
      [tx + 3.6, ty - 0.42],
    ],
    [
      [tx, ty],
      [tx + 1, ty - 3.5],
    ],
    [
      [tx + 2.5, ty - 8.75],
      [0, h - 6],
      [0, h - 14],
    ],
    [[0, r]],
    [
      [0, r * ROUND],
      [r * ROUND, 0],
      [r, 0],
    ],
  ];
  return steps.map((step) => step.map(([px, py]) => [x + (side === 'left' ? px : w - px), y + py]));
}

function boundsOf(outlines: Step[][]) {
  const points = outlines.flatMap((steps) =>
    steps.flatMap((step, i) => along([steps[i - 1]?.at(-1) ?? (step[0] as Point), ...step])),
  );
  const xs = points.map(([x]) => x);
  const ys = points.map(([, y]) => y);
  return { left: Math.min(...xs), top: Math.min(...ys), right: Math.max(...xs), bottom: Math.max(...ys) };
}

/** Points on a Bézier curve, close enough together to find its bounds. */
function along(curve: Point[]): Point[] {
  return Array.from({ length: 1001 }, (_, i) => pointAt(curve, i / 1000));
}

function pointAt(curve: Point[], t: number): Point {
  if (curve.length === 1) return curve[0] as Point;
  const [x, y] = pointAt(curve.slice(0, -1), t);
  const [x2, y2] = pointAt(curve.slice(1), t);
  return [x + (x2 - x) * t, y + (y2 - y) * t];
}

/** Both outlines in one scale, so that with the rim around them they fill their share of the box, in its middle. */
export function drawMark() {
  const outlines = [outline(mark.back), outline(mark.front)];
  const [, , width, height] = mark.viewBox;
  const { left, top, right, bottom } = boundsOf(outlines);
  const scale = (mark.fill * width - 2 * mark.rim) / (right - left);
  const fit = ([x, y]: Point): Point => [
    width / 2 + (x - (left + right) / 2) * scale,
    height / 2 + (y - (top + bottom) / 2) * scale,
  ];
  const fitted = outlines.map((steps) => steps.map((step) => step.map(fit)));
  const [back = '', front = ''] = fitted.map(pathOf);
  const covered = boundsOf(fitted);
  return {
    back,
    front,
    rim: mark.rim,
    gap: mark.gap,
    ink: [covered.left - mark.rim, covered.top - mark.rim, covered.right + mark.rim, covered.bottom + mark.rim].map(
      round,
    ),
  };
}

function pathOf(steps: Step[]) {
  const letters = ['', 'L', 'Q', 'C'];
  const drawn = steps.map(
    (step, i) => (i ? letters[step.length] : 'M') + step.map((p) => p.map(round).join(' ')).join(' '),
  );
  return `${drawn.join('')}Z`;
}

function round(n: number) {
  return Math.round(n * 100) / 100;
}

async function main() {
  const code = `
    // Drawn by tools/mark.ts, in the box of the mark.
    export const markOutlines = ${JSON.stringify(drawMark())};`;
  await writeFile(FILE, (await format(FILE, code, style)).code);
}

if (process.argv[1] === fileURLToPath(import.meta.url)) void main();
