import type { LiveEmojiName } from '../../src/ui/dev2/liveEmoji/emojiTable';
import { feelings } from './feelings';
import { reactions } from './reactions';
import type { WebpFrame } from './webp';

// Runs in a browser, which draws the frames and packs them.

const drawings = { ...feelings, ...reactions } satisfies Record<LiveEmojiName, unknown>;

const SIZE = 144;
/** Drawn larger first, for smooth edges. */
const FINE = 2;

type Box = Pick<WebpFrame, 'x' | 'y' | 'width' | 'height'>;

type Frame = { pixels: ImageData; colours: OffscreenCanvas; outline: OffscreenCanvas };

let frames: Frame[] = [];

/** Draws a loop in so many pictures. Answers the first one's pixels. */
export function draw(name: LiveEmojiName, count: number) {
  frames = Array.from({ length: count }, (_, index) => {
    const canvas = frame(name, index / count);
    const pixels = context(canvas).getImageData(0, 0, SIZE, SIZE);
    return { pixels, colours: spread(canvas), outline: silhouette(pixels) };
  });
  return { size: SIZE, still: base64(new Uint8Array(frames[0]?.pixels.data ?? [])) };
}

/**
 * Packs what is drawn in `most` pictures or fewer: where little moves, one stays for longer. Each but the first holds
 * only the part that is new.
 */
export async function pack(most: number, frameMs: number, quality: number): Promise<WebpFrame[]> {
  let least = 20;
  while (worthShowing(least).length > most) least *= 1.05;
  const shown = worthShowing(least);
  const parts = shown.map(async (index, place) => {
    const { pixels, colours, outline } = frames[index] as Frame;
    const box = changed(frames[shown[place - 1] ?? -1]?.pixels ?? null, pixels);
    const ms = ((shown[place + 1] ?? frames.length) - index) * frameMs;
    return { ...box, ms, colours: await packed(colours, box, quality), outline: await packed(outline, box, 0) };
  });
  return Promise.all(parts);
}

/** The frames in which so many pixels have changed since the last one that is shown. */
function worthShowing(least: number): number[] {
  const shown = [0];
  for (let index = 1; index < frames.length; index++) {
    if (difference(shown.at(-1) ?? 0, index) >= least) shown.push(index);
  }
  return shown;
}

function context(canvas: OffscreenCanvas) {
  const drawn = canvas.getContext('2d', { willReadFrequently: true });
  if (!drawn) throw new Error('This browser draws nothing.');
  return drawn;
}

function frame(name: LiveEmojiName, time: number): OffscreenCanvas {
  const fine = new OffscreenCanvas(SIZE * FINE, SIZE * FINE);
  const g = context(fine);
  g.translate((SIZE * FINE) / 2, (SIZE * FINE) / 2);
  g.scale((SIZE * FINE) / 100, (SIZE * FINE) / 100);
  drawings[name](g, time);
  const canvas = new OffscreenCanvas(SIZE, SIZE);
  const small = context(canvas);
  small.imageSmoothingQuality = 'high';
  small.drawImage(fine, 0, 0, SIZE, SIZE);
  return canvas;
}

/** The picture without an edge: its colours run on around it, which takes fewer bytes than a step to nothing. */
function spread(canvas: OffscreenCanvas): OffscreenCanvas {
  const whole = new OffscreenCanvas(SIZE, SIZE);
  const g = context(whole);
  g.drawImage(canvas, 0, 0);
  g.globalCompositeOperation = 'destination-over';
  for (const blur of [2, 2, 2, 2, 6, 6, 6, 6, 12, 12, 12, 12, 24, 24, 24, 24, 24, 24]) {
    g.filter = `blur(${blur}px)`;
    g.drawImage(canvas, 0, 0);
  }
  g.filter = 'none';
  g.fillStyle = '#888';
  g.fillRect(0, 0, SIZE, SIZE);
  return whole;
}

/** The outline alone, in 8 steps from nothing to full. */
function silhouette({ data }: ImageData): OffscreenCanvas {
  const canvas = new OffscreenCanvas(SIZE, SIZE);
  const steps = new ImageData(SIZE, SIZE);
  for (let index = 3; index < data.length; index += 4)
    steps.data[index] = (255 / 7) * Math.round((7 * (data[index] ?? 0)) / 255);
  context(canvas).putImageData(steps, 0, 0);
  return canvas;
}

/** How many pixels differ so that it is seen. */
function difference(before: number, now: number): number {
  const [one, other] = [frames[before]?.pixels.data ?? [], frames[now]?.pixels.data ?? []];
  let count = 0;
  for (let index = 0; index < one.length; index += 4) {
    for (let part = index; part < index + 4; part++) {
      if (Math.abs((one[part] ?? 0) - (other[part] ?? 0)) <= 40) continue;
      count++;
      break;
    }
  }
  return count;
}

/** Where the two differ, from an even place on. */
function changed(before: ImageData | null, now: ImageData): Box {
  let [left, top, right, bottom] = before ? [SIZE, SIZE, -1, -1] : [0, 0, SIZE - 1, SIZE - 1];
  for (let index = 0; before && index < now.data.length; index++) {
    if (Math.abs((now.data[index] ?? 0) - (before.data[index] ?? 0)) < 8) continue;
    const pixel = index >> 2;
    const [x, y] = [pixel % SIZE, Math.floor(pixel / SIZE)];
    [left, top] = [Math.min(left, x), Math.min(top, y)];
    [right, bottom] = [Math.max(right, x), Math.max(bottom, y)];
  }
  const [x, y] = [left & ~1, top & ~1];
  return { x, y, width: right + 1 - x, height: bottom + 1 - y };
}

async function packed(canvas: OffscreenCanvas, { x, y, width, height }: Box, quality: number): Promise<string> {
  const piece = new OffscreenCanvas(width, height);
  context(piece).drawImage(canvas, -x, -y);
  const file = await piece.convertToBlob({ type: 'image/webp', quality });
  return base64(new Uint8Array(await file.arrayBuffer()));
}

function base64(bytes: Uint8Array): string {
  let text = '';
  for (const byte of bytes) text += String.fromCharCode(byte);
  return btoa(text);
}
