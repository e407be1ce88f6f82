import { files } from '../files/files';
import type { Images } from './images.types';

/** In pixels. Larger photos, as of 108 megapixels, would take more memory than an app has. */
const LONGEST_SIDE = 4_096;

/** The picture after the steps. Reading an image also turns it upright. */
async function rendered(uri: string, steps: Parameters<Images['edit']>[1]) {
  const { Image } = await import('expo-image');
  const { ImageManipulator } = await import('expo-image-manipulator');
  const picture = await Image.loadAsync(uri, { maxWidth: LONGEST_SIDE, maxHeight: LONGEST_SIDE });
  const context = ImageManipulator.manipulate(picture.isAnimated ? uri : picture); // which takes only what stands still
  for (const step of steps) {
    if ('crop' in step) {
      const { x, y, width, height, of } = step.crop;
      const pixels = (length: number) => Math.floor(length * Math.min(1, picture.width / of));
      const size = { width: Math.max(1, pixels(width)), height: Math.max(1, pixels(height)) };
      context.crop({ originX: pixels(x), originY: pixels(y), ...size });
    } else if ('resize' in step) context.resize(step.resize);
    else context.rotate(step.rotate);
  }
  try {
    return await context.renderAsync();
  } finally {
    context.release();
    picture.release();
  }
}

/** Only these can have clear pixels. JPEG has none, and the phone would write them black. */
const MAY_BE_CLEAR = /\.(png|webp|gif)$/i;

/** Writes the picture anew as a JPEG, with white under it. */
async function onWhite(uri: string, quality: number): Promise<string> {
  const { ImageFormat, Skia } = await import('@shopify/react-native-skia');
  const picture = Skia.Image.MakeImageFromEncoded(await Skia.Data.fromURI(uri));
  const surface = picture && Skia.Surface.Make(picture.width(), picture.height());
  if (!surface) throw new Error('The picture can’t be read.');
  const canvas = surface.getCanvas();
  canvas.drawColor(Skia.Color('white'));
  canvas.drawImage(picture, 0, 0);
  surface.flush();
  const file = uri.replace(/\.[^.]+$/, '.jpg');
  await files.write(file, surface.makeImageSnapshot().encodeToBytes(ImageFormat.JPEG, Math.round(quality * 100)));
  await files.remove(uri);
  return file;
}

export const images: Images = {
  async edit(uri, steps, { type, quality }) {
    const { SaveFormat } = await import('expo-image-manipulator');
    const image = await rendered(uri, steps);
    try {
      const isClear = type === 'jpeg' && MAY_BE_CLEAR.test(uri);
      const format = isClear ? SaveFormat.PNG : type === 'webp' ? SaveFormat.WEBP : SaveFormat.JPEG;
      const saved = await image.saveAsync({ format, compress: quality });
      return {
        uri: isClear ? await onWhite(saved.uri, quality) : saved.uri,
        width: saved.width,
        height: saved.height,
      };
    } finally {
      image.release();
    }
  },
  async size(uri) {
    const image = await rendered(uri, []);
    const { width, height } = image;
    image.release();
    return { width, height };
  },
};
