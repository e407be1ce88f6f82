import { measuredInPage } from '../page';
import type { Measure } from '../run';

/** What a list of glass costs, until all of it can be seen. */
export const measure: Measure = async (add) => {
  const { many, one } = await measuredInPage<{ many: number; one: number }>('glass');
  add({ name: 'Drawing 30 cards of glass', ours: many, against: 'a single one', theirs: one, unit: 'ms' });
};
