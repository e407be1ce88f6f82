import { measuredInPage } from '../page';
import type { Measure } from '../run';

type Times = { first: number; next: number };

/** What a list of people costs, and that a change to one of them costs little. */
export const measure: Measure = async (add) => {
  const { ours, bare } = await measuredInPage<{ ours: Times; bare: Times }>('people');
  const against = 'as many bare views, texts and images';
  add({ name: 'Drawing 300 rows with a face', ours: ours.first, against, theirs: bare.first, unit: 'ms' });
  add({ name: 'Drawing them again when one changed', ours: ours.next, against, theirs: bare.next, unit: 'ms' });
};
