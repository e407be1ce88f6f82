import { measuredInPage } from '../page';
import type { Measure } from '../run';

/** Whether a throw keeps the screen's pace. */
export const measure: Measure = async (add) => {
  const { air, rest } = await measuredInPage<{ air: number; rest: number }>('dice');
  add({ name: 'Frames with two dice in the air', ours: air, against: 'at rest', theirs: rest, unit: 'per second' });
};
