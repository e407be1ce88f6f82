import { within } from '@/within';

/** Anything quieter counts as this quiet, in decibels below the loudest. */
const FLOOR_DB = -50;

/** A recording's loudness in a few steps from 0 to 100, each as loud as the loudest moment in it. */
export function peaksOf(levels: readonly number[], most = 32): number[] {
  const count = Math.min(most, levels.length);
  const startOf = (step: number) => Math.floor((step * levels.length) / count);
  return Array.from({ length: count }, (_, step) => {
    const loudest = Math.max(...levels.slice(startOf(step), startOf(step + 1)));
    const level = within(loudest, FLOOR_DB, 0);
    return Math.round((1 - level / FLOOR_DB) * 100);
  });
}
