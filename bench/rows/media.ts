import { measuredInPage } from '../page';
import type { Measure } from '../run';

type Sizes = { many: number; few: number };

/** That a chat with many photos costs no more than one with few. */
export const measure: Measure = async (add) => {
  const { pictures, drawn } = await measuredInPage<{ pictures: Sizes; drawn: Sizes }>('media');
  const [gallery, turn] = ['Opening a gallery of 1,000 photos', 'Turning a page among 1,000 photos'];
  add({ name: gallery, ours: pictures.many, against: 'one of 30', theirs: pictures.few, unit: 'pictures' });
  add({ name: turn, ours: drawn.many, against: 'among 10', theirs: drawn.few, unit: 'components' });
};
