import { measuredInPage } from '../page';
import type { Measure } from '../run';

/** A film tells every second where it is, and nothing that stays the same may be drawn for that. */
export const measure: Measure = async (add) => {
  const { many, none } = await measuredInPage<{ many: number; none: number }>('watch');
  const name = 'A report of where the film is, with 60 things in the history';
  add({ name, ours: many, against: 'with none', theirs: none, unit: 'components' });
};
