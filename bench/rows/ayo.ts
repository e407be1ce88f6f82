import { measuredInPage } from '../page';
import type { Measure } from '../run';

type Measured = Record<'move' | 'whole' | 'fly' | 'rest', number>;

/** Whether a long move draws only what it changes, and keeps the screen's pace. */
export const measure: Measure = async (add) => {
  const { move, whole, fly, rest } = await measuredInPage<Measured>('ayo');
  add({
    name: 'Drawn anew by an ayo move of thirty steps',
    ours: move,
    against: 'the whole board at each step',
    theirs: whole,
    unit: 'components',
  });
  add({ name: 'Frames while its stones fly', ours: fly, against: 'at rest', theirs: rest, unit: 'per second' });
};
