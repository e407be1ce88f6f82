const GAP = 8;

/** Where a row stands in the window. */
export type Anchor = { y: number; height: number };

type Room = {
  /** Of the window and its safe edges. */
  height: number;
  top: number;
  bottom: number;
};

/** How far from the top a menu of this height stands: under the message, else over it, else where there is room. */
export function menuTop(menu: number, anchor: Anchor | null | undefined, { height, top, bottom }: Room): number {
  const highest = top + GAP;
  if (!anchor) return Math.max(highest, (height - menu) / 2);
  const lowest = height - bottom - GAP - menu;
  const below = anchor.y + anchor.height + GAP;
  const above = anchor.y - GAP - menu;
  const wanted = below <= lowest ? below : above >= highest ? above : lowest;
  return Math.min(Math.max(wanted, highest), lowest);
}
