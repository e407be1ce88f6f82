/** The most people that the hero shows around the user. */
export const HERO_MAX = 4;

/** By how many people there are: the hero's height, and how far down each of them has their centre. */
const PLANS = [
  { height: 170, down: [] },
  { height: 160, down: [50] },
  { height: 180, down: [52, 52] },
  { height: 200, down: [48, 48, 140] },
  { height: 210, down: [46, 46, 150, 150] },
] as const;

const planFor = (count: number) => PLANS[Math.min(count, HERO_MAX)] ?? PLANS[0];

export const heroHeight = (count: number): number => planFor(count).height;

/** The centres of so many people, by turns at the right and at the left. */
export function heroPlaces(count: number, width: number): { x: number; y: number }[] {
  const edge = count === 1 ? 46 : 56;
  return planFor(count).down.map((y, i) => ({ x: i % 2 === 0 ? width - edge : edge, y }));
}
