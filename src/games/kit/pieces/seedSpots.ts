/** Where a seed lies: from the middle of its pit or store, in shares of how far a seed can lie from it. */
export type SeedSpot = { x: number; y: number; variant: number };

/** The most seeds that are drawn in a pit, and in a store. */
export const PIT_SHOWN = 16;
export const STORE_SHOWN = 36;

const SEED_VARIANTS = 8;
const REACH = 0.86;
const GOLDEN_ANGLE = 2.399963229728653;

/** From 0 to below 1, the same on each phone for the same two whole numbers. */
export function jitter(a: number, b: number): number {
  let hash = Math.imul(a + 1, 0x9e3779b1) ^ Math.imul(b + 7, 0x85ebca77);
  hash = Math.imul(hash ^ (hash >>> 15), 0x2c1b3c6d);
  hash = Math.imul(hash ^ (hash >>> 12), 0x297a2d39);
  return ((hash ^ (hash >>> 15)) >>> 0) / 2 ** 32;
}

/** A spiral, as the seeds of a sunflower lie; each pit's is turned its own way. */
export function pitSpot(pit: number, index: number): SeedSpot {
  const radius = (REACH / Math.sqrt(PIT_SHOWN)) * Math.sqrt(index + 0.5) + (jitter(pit, 3 * index) - 0.5) * 0.08;
  const angle = index * GOLDEN_ANGLE + pit * 1.3 + (jitter(pit, 3 * index + 1) - 0.5) * 0.7;
  return {
    x: radius * Math.cos(angle),
    y: radius * Math.sin(angle),
    variant: Math.floor(jitter(pit, 3 * index + 2) * SEED_VARIANTS),
  };
}

/** Spread evenly, whatever their number, by the powers of the plastic number. */
export function storeSpot(store: number, index: number): SeedSpot {
  const across = (0.5 + index * 0.7548776662466927 + jitter(store, index) * 0.05) % 1;
  const along = (0.5 + index * 0.5698402909980532) % 1;
  return {
    x: (across * 2 - 1) * REACH,
    y: (along * 2 - 1) * 0.5,
    variant: Math.floor(jitter(store, index + 97) * SEED_VARIANTS),
  };
}

const spots = (spotOf: typeof pitSpot, place: number, count: number, most: number) =>
  Array.from({ length: Math.max(0, Math.min(most, Math.floor(count) || 0)) }, (_, index) => spotOf(place, index));

export const pitSpots = (pit: number, count: number): SeedSpot[] => spots(pitSpot, pit, count, PIT_SHOWN);
export const storeSpots = (store: number, count: number): SeedSpot[] => spots(storeSpot, store, count, STORE_SHOWN);
