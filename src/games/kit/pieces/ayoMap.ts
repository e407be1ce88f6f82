/** Where a pit lies in the picture: its middle and its half-axes. */
type PitPlace = { x: number; y: number; rx: number; ry: number };
/** Where a store lies: its middle, its whole width and height. */
type StorePlace = { x: number; y: number; w: number; h: number };

/**
 * Where things lie in the picture of the Ayo board, in its pixels, x to the right and y down. The picture is painted from
 * these numbers too. The right column mirrors the left one, and the pits grow towards the viewer.
 */
export const AYO_MAP = {
  image: { width: 1200, height: 2015 },
  /** The board's own edges. */
  board: { left: 73.4, right: 1126.6, top: 51.9, bottom: 1896.5 },
  /** The width on screen (dp) at which the counts beside the pits have their smallest size. */
  designWidth: 230,
  left: [
    { x: 243.3, y: 399, rx: 96.8, ry: 94 },
    { x: 241.3, y: 618.1, rx: 97.4, ry: 95.1 },
    { x: 239.2, y: 839.9, rx: 98, ry: 96.2 },
    { x: 237, y: 1064.3, rx: 98.5, ry: 97.4 },
    { x: 234.8, y: 1291.3, rx: 99.2, ry: 98.5 },
    { x: 232.6, y: 1521.1, rx: 99.8, ry: 99.7 },
  ],
  right: [
    { x: 956.7, y: 399, rx: 96.8, ry: 94 },
    { x: 958.7, y: 618.1, rx: 97.4, ry: 95.1 },
    { x: 960.8, y: 839.9, rx: 98, ry: 96.2 },
    { x: 963, y: 1064.3, rx: 98.5, ry: 97.4 },
    { x: 965.2, y: 1291.3, rx: 99.2, ry: 98.5 },
    { x: 967.4, y: 1521.1, rx: 99.8, ry: 99.7 },
  ],
  countLeft: [
    { x: 423.9, y: 399 },
    { x: 422.9, y: 618.1 },
    { x: 421.8, y: 839.9 },
    { x: 420.8, y: 1064.3 },
    { x: 419.7, y: 1291.3 },
    { x: 418.6, y: 1521.1 },
  ],
  countRight: [
    { x: 776.1, y: 399 },
    { x: 777.1, y: 618.1 },
    { x: 778.2, y: 839.9 },
    { x: 779.2, y: 1064.3 },
    { x: 780.3, y: 1291.3 },
    { x: 781.4, y: 1521.1 },
  ],
  storeTop: { x: 600, y: 178.2, w: 849, h: 168.8 },
  storeBottom: { x: 600, y: 1758.3, w: 885.2, h: 183.6 },
} satisfies {
  left: PitPlace[];
  right: PitPlace[];
  storeTop: StorePlace;
  storeBottom: StorePlace;
  [more: string]: unknown;
};
