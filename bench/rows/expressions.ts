/*
 * Turns the figures of two page benches, run one after the other, into three rows, each with a
 * plainer case to hold the app against. Nothing is timed here: the pages return finished numbers
 * that are read by name, so the types given must match the keys that each page returns.
 */
import { measuredInPage } from '../page';
import type { Measure } from '../run';

/** What the emoji tab, the ground of a chat and a reaction cost. */
export const measure: Measure = async (add) => {
  type Times = Record<'tab' | 'texts' | 'ground' | 'canvas', number>;
  const { tab, texts, ground, canvas } = await measuredInPage<Times>('expressions');
  add({ name: 'Opening the emoji tab', ours: tab, against: 'a list of plain texts', theirs: texts, unit: 'ms' });
  const against = 'a bare canvas with a gradient';
  add({ name: '30 s of drifting behind a chat', ours: ground, against, theirs: canvas, unit: 'ms' });

  const { thousand, ten } = await measuredInPage<{ thousand: number; ten: number }>('reactions');
  add({
    name: 'Drawing a chat again after one reaction among 1,000 messages',
    ours: thousand,
    against: 'among ten',
    theirs: ten,
    unit: 'components',
  });
};
