/*
 * Hands the limits to the text's own props, and the phone does the shrinking.
 */
import type { UseFittingLine } from './fittingLine.types';

export const useFittingLine: UseFittingLine = ({ lines = 1, least } = {}) => ({
  numberOfLines: lines,
  adjustsFontSizeToFit: true,
  minimumFontScale: least,
});
