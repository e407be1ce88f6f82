import type { UseTypedDigits } from './typedDigits.types';

/** A phone brings no keyboard along. */
export const useTypedDigits: UseTypedDigits = () => ({});
