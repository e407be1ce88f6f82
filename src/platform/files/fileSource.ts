/*
 * Passes each source through unchanged, null included, without state or effects.
 */
import type { UseFileSource } from './fileSource.types';

export const useFileSource: UseFileSource = (source) => source;
