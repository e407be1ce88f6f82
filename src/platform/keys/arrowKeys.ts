import type { UseArrowKeys } from './arrowKeys.types';

/** A phone's own keys go where things are, not from one to the next. */
export const useArrowKeys: UseArrowKeys = () => ({});
