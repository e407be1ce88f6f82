import type { BackgroundImage } from './backgroundImage.types';

export const backgroundImage: BackgroundImage = (gradients, tile) => ({
  experimental_backgroundImage: gradients,
  ...(tile ? { experimental_backgroundSize: `${tile}px ${tile}px` } : { experimental_backgroundRepeat: 'no-repeat' }), // or the other end of the gradient shows under a border
});
