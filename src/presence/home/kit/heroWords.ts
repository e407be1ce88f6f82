/** How far away a member is: measured between two exact points, or as `formatDistance` puts the way between cells. */
export type HomeDistance = { kind: 'exact'; metres: number } | { kind: 'band'; label: string };

/** A distance in words. One that is only "nearby" has no unit. */
type SaidDistance = { value: string; unit: 'm' | 'km' | null };

/** Metres to the nearest ten, as in 1,230. */
function metresFigure(metres: number): string {
  const rounded = Math.max(10, Math.round(metres / 10) * 10);
  return String(rounded).replace(/\B(?=(\d{3})+$)/g, ',');
}

/** Between exact points a distance reads in metres, from a kilometre on only if `exact` asks for that. */
export function sayDistance(distance: HomeDistance, exact: boolean): SaidDistance {
  if (distance.kind === 'band') {
    const [value = '', unit] = distance.label.split(' ');
    return { value, unit: unit === 'km' ? unit : null };
  }
  if (!exact && distance.metres >= 1000) return { value: (distance.metres / 1000).toFixed(1), unit: 'km' };
  return { value: metresFigure(distance.metres), unit: 'm' };
}

const phrase = ({ value, unit }: SaidDistance): string => (unit ? `${value} ${unit}` : value);

/** What stands under a person in the hero. While nothing moves there, distances are out of date. */
export const heroLabel = (name: string, said: SaidDistance | null, still: boolean): string =>
  still || !said ? name : `${name} · ${phrase(said)}`;

export function namesLine(names: readonly string[]): string {
  const [first, second] = names;
  if (first === undefined) return 'Just you';
  if (second === undefined) return `You and ${first}`;
  return names.length === 2 ? `You, ${first} and ${second}` : `You and ${names.length} others`;
}

/** How close everybody is or, while some can't be placed, how close the closest is. */
export function distanceLine(distances: readonly (HomeDistance | null)[], exact: boolean): string | null {
  const known = distances.filter((distance) => distance !== null).sort((a, b) => metresOf(a) - metresOf(b));
  const [nearest, farthest] = [known.at(0), known.at(-1)];
  if (!nearest || !farthest) return null;
  const words = (distance: HomeDistance) => phrase(sayDistance(distance, exact));
  if (known.length > 1 && known.length === distances.length) {
    const all = `All ${known.length}`;
    return metresOf(farthest) === 0 ? `${all} nearby` : `${all} within ${words(farthest)} of you`;
  }
  return metresOf(nearest) === 0 ? 'Closest is nearby' : `Closest is ${words(nearest)} away`;
}

/** To compare by. Nearby counts as no way at all. */
const metresOf = (distance: HomeDistance): number =>
  distance.kind === 'exact' ? distance.metres : (Number.parseFloat(distance.label) || 0) * 1000;
