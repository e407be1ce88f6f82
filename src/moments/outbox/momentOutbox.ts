import { createStore } from '@/store';
import type { MomentOutbox } from './MomentOutboxContext';

/** No moment is on its way until the app can take one. */
export const createMomentOutbox = (): MomentOutbox => ({
  items: createStore([]),
  live: createStore(new Map()),
  posted: createStore(0),
  share: () => {},
  retry: () => {},
  discard: () => {},
});
