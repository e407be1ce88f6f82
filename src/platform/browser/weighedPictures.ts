import { blobAt } from './fileStore';

/** A browser unpacks a picture whole, four bytes a pixel, whatever its file weighs: a small one can stop the page. */
const MOST_PIXELS = 50_000_000;

/** Whether pictures may be drawn, by their addresses. */
const weighed = new Map<string, boolean>();
const underWay = new Map<string, Promise<boolean>>();

/** True once an address is known to hold a picture that a page can bear. */
export const isLight = (url: string): boolean => weighed.get(url) ?? false;

/**
 * Reads a picture's size outside of the page, where nothing is unpacked, once for all who show it. One that can't be read
 * counts as light. `source` is where the address comes from.
 */
export async function weigh(url: string, source = url): Promise<boolean> {
  const known = weighed.get(url);
  if (known !== undefined) return known;
  const weighing = underWay.get(url) ?? read(url, source).finally(() => underWay.delete(url));
  underWay.set(url, weighing);
  return weighing;
}

async function read(url: string, source: string): Promise<boolean> {
  const picture = new Image();
  const isThere = await new Promise<boolean>((answer) => {
    picture.onload = () => answer(true);
    picture.onerror = () => answer(false);
    picture.src = url;
  });
  if (!isThere) return true;
  const pixels = picture.naturalWidth * picture.naturalHeight;
  const isLight = pixels <= MOST_PIXELS && (await hiddenPixels(source).catch(() => 0)) <= MOST_PIXELS;
  weighed.set(url, isLight);
  return isLight;
}

/** What people send can be larger than a browser says. */
async function hiddenPixels(source: string): Promise<number> {
  if (!source.startsWith('file:') && !source.includes('/storage/v1/object/')) return 0;
  const file = await blobAt(source);
  if (file.type.startsWith('image/svg')) return Infinity; // a drawing can hold any picture, and the app sends none
  const start = await file.slice(0, 2).arrayBuffer();
  const isJpeg = start.byteLength === 2 && new DataView(start).getUint16(0) === 0xffd8;
  return isJpeg ? jpegPixels(new DataView(await file.arrayBuffer())) : 0;
}

/** A JPEG can say how many of its pixels make an inch, and a browser then tells the size at which it is shown. */
function jpegPixels(file: DataView): number {
  for (let at = 2; at + 9 <= file.byteLength;) {
    const mark = file.getUint16(at);
    const isFrame = mark >= 0xffc0 && mark <= 0xffcf && ![0xffc4, 0xffc8, 0xffcc].includes(mark);
    if (isFrame) return file.getUint16(at + 5) * file.getUint16(at + 7);
    if (mark <= 0xff00 || mark === 0xffff) at += 1; // decoders skip what stands between two parts
    else if (mark === 0xff01 || (mark >= 0xffd0 && mark <= 0xffd9)) at += 2;
    else at += 2 + file.getUint16(at + 2);
  }
  return 0;
}
