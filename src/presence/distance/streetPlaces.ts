import { hashOf } from '@/hash';
import { within } from '@/within';
import { cellCentre } from '../beacon/placeCells';
import { formatDistance } from '../presenceWords';

type Box = { left: number; top: number; w: number; h: number };

/** Somebody who wants a place on the field. Their hexagon stands at the top of their box. */
export type StreetBox = { id: string; km: number | null; bearing: number | null; w: number; h: number; hexH: number };

/** Where they stand: their box, and the centre of their hexagon. */
type StreetSpot = Box & { id: string; x: number; y: number };

/** What boxes keep between them. */
const APART = 4;
/** Tried one after the other, in steps out of the band in which the person belongs. */
const DETOURS = [0, 0.12, 0.24, -0.12, 1];
const TURNS = [0, ...Array.from({ length: 15 }, (_, i) => [12 * (i + 1), -12 * (i + 1)]).flat()];

/**
 * Finds everybody a place in their direction and at their distance, the nearest first. Whoever would stand over another
 * moves round, then in or out.
 */
export function placeStreet(
  boxes: readonly StreetBox[],
  width: number,
  height: number,
  avoid: readonly Box[] = [],
): StreetSpot[] {
  const taken = [...avoid];
  const nearestFirst = [...boxes].sort((a, b) => (a.km ?? 99) - (b.km ?? 99) || a.id.localeCompare(b.id));
  return nearestFirst.map((box) => {
    const spot = placeOne(box, width, height, taken);
    taken.push(spot);
    return spot;
  });
}

function placeOne(box: StreetBox, width: number, height: number, taken: readonly Box[]): StreetSpot {
  const bearing = box.bearing ?? idBearing(box.id);
  const band = bandFraction(box.km);
  let best = spotAt(box, bearing, band, width, height);
  let least = Infinity;
  for (const detour of DETOURS) {
    const fraction = within(band + detour, 0.3, 1);
    for (const turn of TURNS) {
      const spot = spotAt(box, bearing + turn, fraction, width, height);
      const overlap = overlapOf(spot, taken);
      if (overlap < least) [best, least] = [spot, overlap];
      if (least === 0) return best;
    }
  }
  return best;
}

function spotAt(box: StreetBox, bearing: number, fraction: number, width: number, height: number): StreetSpot {
  const { id, w, h, hexH } = box;
  const angle = (bearing * Math.PI) / 180;
  const across = Math.max(0, width / 2 - w / 2 - 2) * fraction;
  const down = Math.max(0, height / 2 - h / 2 - 2) * fraction;
  const x = within(width / 2 + Math.sin(angle) * across, w / 2, width - w / 2);
  const top = within(height / 2 - Math.cos(angle) * down, h / 2, height - h / 2) - h / 2;
  return { id, x, y: top + hexH / 2, left: x - w / 2, top, w, h };
}

function overlapOf(spot: Box, taken: readonly Box[]): number {
  return taken.reduce((sum, box) => {
    const across = Math.min(spot.left + spot.w, box.left + box.w) - Math.max(spot.left, box.left) + APART;
    const down = Math.min(spot.top + spot.h, box.top + box.h) - Math.max(spot.top, box.top) + APART;
    return across > 0 && down > 0 ? sum + across * down : sum;
  }, 0);
}

/** The direction from one place cell to another, in degrees clockwise from north; null within one cell. */
export function cellBearing(from: string | null, to: string | null): number | null {
  if (from?.toLowerCase() === to?.toLowerCase()) return null;
  const [a, b] = [cellCentre(from), cellCentre(to)];
  if (!a || !b) return null;
  const radians = (degrees: number) => (degrees * Math.PI) / 180;
  const [latA, latB, east] = [radians(a.lat), radians(b.lat), radians(b.lng - a.lng)];
  const y = Math.sin(east) * Math.cos(latB);
  const x = Math.cos(latA) * Math.sin(latB) - Math.sin(latA) * Math.cos(latB) * Math.cos(east);
  return ((Math.atan2(y, x) * 180) / Math.PI + 360) % 360;
}

/** A direction for whoever has none, always the same for the same id. */
export const idBearing = (id: string): number => hashOf(id) % 360;

/** How far out somebody stands, as a share of half the field. */
export function bandFraction(km: number | null): number {
  if (km === null || !Number.isFinite(km) || km <= 1) return 0.36;
  if (km <= 5) return 0.36 + ((km - 1) / 4) * 0.26;
  return km <= 20 ? 0.62 + ((km - 5) / 15) * 0.24 : 0.92;
}

/** A distance as coarse as its words are. */
export function bandKm(metres: number | null): number | null {
  const words = formatDistance(metres);
  if (words === null) return null;
  return words === 'nearby' ? 0.5 : Number.parseFloat(words);
}
