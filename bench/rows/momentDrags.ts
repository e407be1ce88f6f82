import { measuredInPage } from '../page';
import type { Measure } from '../run';

/** What a finger drags follows it without React, but for the clocks under the trim bar. */
export const measure: Measure = async (add) => {
  const { ours, clocks } = await measuredInPage<{ ours: number; clocks: number }>('momentDrags');
  add({
    name: 'Dragging a trim grip, a caption and the corner of a crop',
    ours,
    against: 'the clocks alone',
    theirs: clocks,
    unit: 'components',
  });
};
