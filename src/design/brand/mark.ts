/**
 * The mark: two speech bubbles side by side. The back one speaks, the front one answers and overlaps it; the overlap
 * is the space they share. `npx tsx tools/mark.ts` draws the outlines from these numbers.
 */
export const mark = {
  name: 'Two bubbles',
  viewBox: [0, 0, 120, 120],
  /** The share of the box's width that the mark fills, its edge included. */
  fill: 0.9,
  /** How far the tip of a tail reaches beyond the outer side of its bubble. */
  tipOut: 3.5,
  /** The body of a bubble. Its tail starts `tail` in from the outer side and ends about `drop` below the body. */
  back: { x: 13, y: 27, w: 62, h: 48, r: 22, tail: 20, drop: 10, side: 'left' },
  front: { x: 45, y: 43, w: 62, h: 46, r: 21, tail: 20, drop: 10, side: 'right' },
  /** The edge of the front bubble on light grounds, and the ground between the bubbles where it has none. */
  rim: 4.2,
  gap: 4.6,
  /** In the mask of the back bubble: what stays, and what is cut out. */
  maskKeep: '#FFFFFF',
  maskCut: '#000000',
} as const;
