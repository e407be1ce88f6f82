/*
 * Builds a set of line icons by joining SVG path pieces into one path string each and handing that
 * to `lineIcon` with a common size and stroke. Some pieces come from shape helpers, the others are
 * path data written by hand. It all runs once, when the module loads, so the exports are ready to
 * be drawn.
 */
import { lineIcon } from '@/ui/icon';
import { arrowRight, box, dot, heart, minus, ring, spot } from '@/ui/shapes';

/**
 * The pieces are joined with nothing between them, so each has to open with its own move. Those
 * written by hand start with a capital `M`, which is absolute, so where the piece before ended
 * doesn't matter.
 */
const drawn = (...parts: string[]) => lineIcon(parts.join(''), { size: 18, strokeWidth: 1.5 });

/**
 * The box runs from 4 to 20, so lines at 9.33 and 14.67 cut it into thirds of about 5.33.
 */
export const GameGrid = drawn(box(4, 4, 16, 16, 3), 'M4 9.33h16M4 14.67h16M9.33 4v16M14.67 4v16');
export const Heart = drawn(heart);
export const Minus = drawn(minus);
export const ArrowRight = drawn(arrowRight);

export const Basketball = drawn(ring(12, 12, 9), 'M12 3v18M3 12h18M5.6 5.6a9 9 0 0 1 0 12.8M18.4 5.6a9 9 0 0 0 0 12.8');
export const FourDiscs = drawn(
  box(3, 4, 18, 16, 3),
  ring(8.5, 9.5, 2),
  ring(15.5, 9.5, 2),
  ring(8.5, 15, 2),
  ring(15.5, 15, 2),
  spot(15.5, 15, 0.9), // the last one is full
);
/**
 * `flatMap` gives one flat list of six rings, two rows of three, that can be spread as separate
 * pieces; a plain `map` would pass two arrays.
 */
export const Pits = drawn(
  box(2.5, 6, 19, 12, 4),
  ...[10, 14.5].flatMap((y) => [7, 12, 17].map((x) => ring(x, y, 1.6))),
);
export const Question = drawn(ring(12, 12, 9), 'M9.6 9.4a2.5 2.5 0 0 1 4.8.9C14.4 12 12 12.4 12 14', dot(12, 17));
export const Info = drawn(ring(12, 12, 9), 'M12 11v5.5', dot(12, 7.8));
export const Swap = drawn('M4 8.5h15M15.5 5L19 8.5L15.5 12M20 15.5H5M8.5 12L5 15.5L8.5 19');
export const Smile = drawn(ring(12, 12, 9), 'M8.2 14.2a4.6 4.6 0 0 0 7.6 0', dot(9, 9.6), dot(15, 9.6));
export const Die = drawn(box(4, 4, 16, 16, 4), spot(9, 9, 0.8), spot(12, 12, 0.8), spot(15, 15, 0.8));
export const BottleGlyph = drawn('M10 3h4M10.5 3v4.5L8 11v9a1 1 0 0 0 1 1h6a1 1 0 0 0 1-1v-9l-2.5-3.5V3');
export const FaceHex = drawn(
  'M12 3l7.8 4.5v9L12 21l-7.8-4.5v-9z',
  ring(12, 10.5, 2.5),
  'M8 16.5C9.2 14.9 10.6 14.2 12 14.2C13.4 14.2 14.8 14.9 16 16.5',
);
export const SplitCard = drawn(box(3.5, 5, 7, 14, 2), box(13.5, 5, 7, 14, 2));
export const Fork = drawn('M12 21v-7M12 14L6.5 6M12 14L17.5 6M4.5 8.5L6.5 6L9.1 7.4M19.5 8.5L17.5 6L14.9 7.4');
export const ThreeLines = drawn('M5 7h14M5 12h14M5 17h8M16 15l4 4M20 15l-4 4');
export const Pencil = drawn('M4 20L5 16L16 5L19 8L8 19zM14 7l3 3');
export const WallGrid = drawn('M5 5h5v5H5zM14 14h5v5h-5zM4 12h9');
export const ChainLinks = drawn(
  'M10 14l4-4M8.5 11.5l-2 2a3.54 3.54 0 0 0 5 5l2-2M15.5 12.5l2-2a3.54 3.54 0 0 0-5-5l-2 2',
);
export const HeatRings = drawn(ring(12, 12, 1.5), ring(12, 12, 5.5), ring(12, 12, 9.5));
