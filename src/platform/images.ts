/*
 * Edits and measures pictures with expo-image-manipulator, loaded when first needed. Both ways go
 * through one rendering, and whoever receives the rendered image releases it, since it holds
 * native memory.
 */
import type { Images } from './images.types';

/** The picture after the steps. Reading an image also turns it upright. */
async function rendered(uri: string, steps: Parameters<Images['edit']>[1]) {
  const { ImageManipulator } = await import('expo-image-manipulator');
  const context = ImageManipulator.manipulate(uri);
  for (const step of steps) {
    if ('crop' in step) {
      // The corner gets the library's names; the rest of the crop passes through as it is.
      const { x, y, ...size } = step.crop;
      context.crop({ originX: x, originY: y, ...size });
    } else if ('resize' in step) context.resize(step.resize);
    else context.rotate(step.rotate);
  }
  try {
    return await context.renderAsync();
  } finally {
    // Freed also when rendering fails. The finished image lives on without it.
    context.release();
  }
}

export const images: Images = {
  async edit(uri, steps, { type, quality }) {
    const { SaveFormat } = await import('expo-image-manipulator');
    const image = await rendered(uri, steps);
    try {
      const saved = await image.saveAsync({
        format: type === 'webp' ? SaveFormat.WEBP : SaveFormat.JPEG,
        compress: quality,
      });
      return { uri: saved.uri, width: saved.width, height: saved.height };
    } finally {
      image.release();
    }
  },
  async size(uri) {
    // Without steps it only turns upright, so a photo stored as 4000 × 3000 with a quarter turn
    // noted counts as 3000 × 4000.
    const image = await rendered(uri, []);
    const { width, height } = image;
    image.release();
    return { width, height };
  },
};
