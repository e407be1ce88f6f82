/*
 * Leaves the shrinking to React Native's own text props, without a ref.
 */
import type { UseFittingLine } from './fittingLine.types';

export const useFittingLine: UseFittingLine = () => ({ numberOfLines: 1, adjustsFontSizeToFit: true });
