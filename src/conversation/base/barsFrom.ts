import { WAVE_SHAPE } from '@/design/motion/maths';
import { shapeFor } from '@/expressions/playback';

/** A recording whose loudest moment is below this shows the common waveform instead of its own. */
const AUDIBLE = 0.08;

/** The heights of a waveform's bars, from 4 to 18 dp, for a recording's levels from 0 to 1. */
export function barsFrom(peaks: readonly number[], count = 22): number[] {
  const levels = peaks.map((peak) => (Number.isFinite(peak) && peak > 0 ? peak : 0));
  const loudest = levels.reduce((most, level) => Math.max(most, level), 0);
  const values = loudest >= AUDIBLE ? levels.map((level) => level / loudest) : shapeFor(WAVE_SHAPE, count);
  return Array.from({ length: count }, (_, bar) => {
    const value = values[Math.floor((bar / count) * values.length)] ?? 0;
    return Math.round(4 + 14 * value);
  });
}
