/**
 * Makes canvases for drawing and encodes them as image blobs. Sides are rounded to whole pixels
 * and kept at 1 or more, so 0.4 gives 1, because an empty canvas can't be encoded.
 */
export function canvasOf(width: number, height: number) {
  const canvas = document.createElement('canvas');
  canvas.width = Math.max(1, Math.round(width));
  canvas.height = Math.max(1, Math.round(height));
  const context = canvas.getContext('2d');
  if (!context) throw new Error('This browser can’t draw a picture of that size.');
  context.imageSmoothingQuality = 'high';
  return { canvas, context };
}

/** A browser that can't write a type writes PNG instead, which nobody asked for. */
export function encoded(canvas: HTMLCanvasElement, type: 'jpeg' | 'webp', quality: number): Promise<Blob> {
  return new Promise((resolve, reject) => {
    // A failed encoding gives null, which has no type and so rejects too.
    canvas.toBlob(
      (blob) =>
        blob?.type === `image/${type}` ? resolve(blob) : reject(new Error(`This browser can’t write ${type}.`)),
      `image/${type}`,
      quality,
    );
  });
}
