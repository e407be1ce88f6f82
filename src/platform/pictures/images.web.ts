/*
 * Edits pictures on canvases in the page. Each step draws the picture so far onto a new canvas, so
 * the order of the steps matters, and a later step counts in the pixels an earlier one left. The
 * last picture is drawn once more, encoded and put into the cache.
 */
import { canvasOf, encoded } from '../browser/canvas';
import { blobAt, cacheBlob } from '../browser/fileStore';
import type { Images, ImageStep } from './images.types';

type Picture = { image: CanvasImageSource; width: number; height: number };

export const images: Images = {
  async edit(uri, steps, { type, quality }) {
    const bitmap = await createImageBitmap(await blobAt(uri)); // comes upright
    const picture = steps.reduce(applied, { image: bitmap, width: bitmap.width, height: bitmap.height });
    const { canvas, context } = canvasOf(picture.width, picture.height);
    if (type === 'jpeg') {
      context.fillStyle = 'white'; // JPEG has no clear pixels, and the canvas would write them black
      context.fillRect(0, 0, canvas.width, canvas.height);
    }
    context.drawImage(picture.image, 0, 0);
    const blob = await encoded(canvas, type, quality);
    // Closed only after the drawing: without steps the picture is this bitmap itself, and a closed
    // one can't be drawn.
    bitmap.close();
    return { uri: await cacheBlob(blob, type === 'jpeg' ? 'jpg' : type), width: canvas.width, height: canvas.height };
  },
  async size(uri) {
    const bitmap = await createImageBitmap(await blobAt(uri));
    const { width, height } = bitmap;
    bitmap.close();
    return { width, height };
  },
};

function applied({ image, width, height }: Picture, step: ImageStep): Picture {
  if ('crop' in step) {
    // `of` isn't needed, as the bitmap is read at its full size.
    const { x, y, width: cutWidth, height: cutHeight } = step.crop;
    const { canvas, context } = canvasOf(cutWidth, cutHeight);
    context.drawImage(image, x, y, cutWidth, cutHeight, 0, 0, canvas.width, canvas.height);
    return { image: canvas, width: canvas.width, height: canvas.height };
  }
  if ('resize' in step) {
    // 40 by 20 with a width of 10 gives a scale of 0.25 and so a height of 5. When both sides are
    // given, each is taken as it is and the scale goes unused.
    const scale = step.resize.width ? step.resize.width / width : (step.resize.height ?? height) / height;
    const { canvas, context } = canvasOf(step.resize.width ?? width * scale, step.resize.height ?? height * scale);
    context.drawImage(image, 0, 0, canvas.width, canvas.height);
    return { image: canvas, width: canvas.width, height: canvas.height };
  }
  // A quarter turn swaps the sides, a half turn keeps them.
  const turned = step.rotate % 180 !== 0;
  const { canvas, context } = canvasOf(turned ? height : width, turned ? width : height);
  context.translate(canvas.width / 2, canvas.height / 2);
  context.rotate((step.rotate * Math.PI) / 180);
  // The origin is now the middle of the new canvas, so the picture starts half its size before it.
  // 40 by 20 turned by 90 is drawn from -20 -10 around the point 10 20, and fills 20 by 40.
  context.drawImage(image, -width / 2, -height / 2);
  return { image: canvas, width: canvas.width, height: canvas.height };
}
