/*
 * Writes the same style under its CSS names; the cast keeps the types from objecting to them.
 */
import type { ViewStyle } from 'react-native';
import type { BackgroundImage } from './backgroundImage.types';

export const backgroundImage: BackgroundImage = (gradients, tile) =>
  ({ backgroundImage: gradients, ...(tile && { backgroundSize: `${tile}px ${tile}px` }) }) as ViewStyle;
