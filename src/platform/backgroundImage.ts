/*
 * Writes React Native's experimental style names. A tile of 24 gives "24px 24px"; 0 or none leaves
 * the size out.
 */
import type { BackgroundImage } from './backgroundImage.types';

export const backgroundImage: BackgroundImage = (gradients, tile) => ({
  experimental_backgroundImage: gradients,
  ...(tile && { experimental_backgroundSize: `${tile}px ${tile}px` }),
});
