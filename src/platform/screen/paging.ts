/*
 * Takes the end of the momentum as the moment of rest.
 */
import type { UsePaging } from './paging.types';

export const usePaging: UsePaging = (onRest) => ({
  list: { pagingEnabled: true, onMomentumScrollEnd: ({ nativeEvent }) => onRest(nativeEvent.contentOffset.x) },
  page: {},
});
