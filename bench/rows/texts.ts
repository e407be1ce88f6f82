import { measuredInPage } from '../page';
import type { Measure } from '../run';

type Times = { first: number; next: number };

/** What it costs that a text finds its style and its colours itself. */
export const measure: Measure = async (add) => {
  const { ours, bare } = await measuredInPage<{ ours: Times; bare: Times }>('texts');
  const against = 'as many bare texts in the same style';
  add({ name: 'Drawing 1,000 texts', ours: ours.first, against, theirs: bare.first, unit: 'ms' });
  add({ name: 'Drawing them in another accent', ours: ours.next, against, theirs: bare.next, unit: 'ms' });
};
