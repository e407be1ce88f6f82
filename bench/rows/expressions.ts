import { measuredInPage } from '../page';
import type { Measure } from '../run';

/** What the emoji tab and the ground of a chat cost. */
export const measure: Measure = async (add) => {
  type Times = Record<'tab' | 'texts' | 'ground' | 'canvas', number>;
  const { tab, texts, ground, canvas } = await measuredInPage<Times>('expressions');
  add({ name: 'Opening the emoji tab', ours: tab, against: 'a list of plain texts', theirs: texts, unit: 'ms' });
  const against = 'a bare canvas with a gradient';
  add({ name: '30 s of drifting behind a chat', ours: ground, against, theirs: canvas, unit: 'ms' });
};
