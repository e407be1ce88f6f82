/*
 * Edits small pictures made on a canvas and reads pixels back from the files written, so that
 * steps, formats and the white ground are checked on real output.
 */
import { expect, it } from 'vitest';
import { files } from '../files/files';
import { images } from './images';

/** 40 by 20 pixels: red on the left half, blue on the right. */
async function picture(): Promise<string> {
  const canvas = Object.assign(document.createElement('canvas'), { width: 40, height: 20 });
  const context = canvas.getContext('2d');
  if (!context) throw new Error('no canvas');
  context.fillStyle = 'red';
  context.fillRect(0, 0, 20, 20);
  context.fillStyle = 'blue';
  context.fillRect(20, 0, 20, 20);
  return canvas.toDataURL('image/png');
}

async function pixelAt(uri: string, x: number, y: number) {
  const bitmap = await createImageBitmap(new Blob([new Uint8Array(await files.readBytes(uri))]));
  const context = Object.assign(document.createElement('canvas'), { width: 100, height: 100 }).getContext('2d');
  context?.drawImage(bitmap, 0, 0);
  // Green is skipped. Without a context both colours are 0.
  const [red = 0, , blue = 0] = context?.getImageData(x, y, 1, 1).data ?? [];
  return { red, blue };
}

async function colourAt(uri: string, x: number, y: number): Promise<string> {
  const { red, blue } = await pixelAt(uri, x, y);
  // JPEG and lossy WebP shift colours a little, so only the stronger one counts.
  return red > blue ? 'red' : 'blue';
}

it('crops, scales and turns in the order asked', async () => {
  // `of` is the picture's real width, so the numbers hold as they are. The cut of 20 by 20 then
  // shrinks to 10 by 10.
  const right = { crop: { x: 20, y: 0, width: 20, height: 20, of: 40 } };
  const cut = await images.edit(await picture(), [right, { resize: { width: 10 } }], { type: 'webp', quality: 0.8 });
  expect(cut).toMatchObject({ width: 10, height: 10 });
  expect(await colourAt(cut.uri, 5, 5)).toBe('blue');
  // A WebP file carries this name in its bytes 8 to 11. A browser that can't encode a type writes
  // PNG instead, which this would show.
  expect(String.fromCharCode(...(await files.readBytes(cut.uri)).slice(8, 12))).toBe('WEBP');

  const turned = await images.edit(await picture(), [{ rotate: 90 }], { type: 'jpeg', quality: 0.8 });
  expect(await images.size(turned.uri)).toEqual({ width: 20, height: 40 });
  // A quarter turn clockwise brings the left half to the top: red in the upper 20 rows, blue in
  // the lower.
  expect([await colourAt(turned.uri, 10, 5), await colourAt(turned.uri, 10, 35)]).toEqual(['red', 'blue']);
});

it('puts white under a picture with a clear ground before it becomes a JPEG', async () => {
  // A new canvas is fully clear.
  const clear = Object.assign(document.createElement('canvas'), { width: 4, height: 4 }).toDataURL('image/png');
  const { uri } = await images.edit(clear, [], { type: 'jpeg', quality: 1 });
  // White has 255 in both, black would have 0.
  expect(await pixelAt(uri, 2, 2)).toEqual({ red: 255, blue: 255 });
});
