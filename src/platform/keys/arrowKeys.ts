import type { UseArrowKeys } from './arrowKeys.types';

/** With a keyboard on a phone, the arrow keys already lead to what lies that way. */
export const useArrowKeys: UseArrowKeys = () => ({});
