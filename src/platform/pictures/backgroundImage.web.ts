/*
 * Hands the gradients to the browser's CSS backgrounds: a tile of 8 repeats them on squares of
 * 8px, none draws them once.
 */
import type { ViewStyle } from 'react-native';
import type { BackgroundImage } from './backgroundImage.types';

export const backgroundImage: BackgroundImage = (gradients, tile) => {
  const style: object = {
    backgroundImage: gradients,
    ...(tile ? { backgroundSize: `${tile}px ${tile}px` } : { backgroundRepeat: 'no-repeat' }),
  };
  return style as ViewStyle;
};
