import { from0To1, within } from '@/within';

/*
 * Everything here may run on the interface thread, while a finger drags. Sizes are in dp.
 */

export type LayoutRect = { x: number; y: number; width: number; height: number };

/** A part of a picture, in fractions of its width and height. */
export type CropFractions = LayoutRect;

export type CropCorner = 'tl' | 'tr' | 'bl' | 'br';
export type CropAspect = 'free' | 'square';

/** The smallest side that a drag leaves. */
const CROP_MIN = 48;

const NOWHERE: LayoutRect = { x: 0, y: 0, width: 0, height: 0 };

/** Where a picture lies that is fitted whole into an area, in its middle. */
export function containBox(areaW: number, areaH: number, mediaW: number, mediaH: number): LayoutRect {
  'worklet';
  if (Math.min(areaW, areaH, mediaW, mediaH) <= 0) return { ...NOWHERE };
  const scale = Math.min(areaW / mediaW, areaH / mediaH);
  const [width, height] = [mediaW * scale, mediaH * scale];
  return { x: (areaW - width) / 2, y: (areaH - height) / 2, width, height };
}

/** The frame that a crop begins with: the whole picture, or the largest square in its middle. */
export function startFrame(bounds: LayoutRect, aspect: CropAspect): LayoutRect {
  'worklet';
  if (aspect === 'free') return { ...bounds };
  const side = Math.min(bounds.width, bounds.height);
  return {
    x: bounds.x + (bounds.width - side) / 2,
    y: bounds.y + (bounds.height - side) / 2,
    width: side,
    height: side,
  };
}

export function moveFrame(start: LayoutRect, dx: number, dy: number, bounds: LayoutRect): LayoutRect {
  'worklet';
  return {
    ...start,
    x: within(start.x + dx, bounds.x, bounds.x + bounds.width - start.width),
    y: within(start.y + dy, bounds.y, bounds.y + bounds.height - start.height),
  };
}

/** The frame after one of its corners was dragged. The opposite corner stays where it is. */
export function resizeFrame(
  start: LayoutRect,
  corner: CropCorner,
  dx: number,
  dy: number,
  bounds: LayoutRect,
  aspect: CropAspect,
): LayoutRect {
  'worklet';
  const isLeft = corner === 'tl' || corner === 'bl';
  const isTop = corner === 'tl' || corner === 'tr';
  const fixedX = isLeft ? start.x + start.width : start.x;
  const fixedY = isTop ? start.y + start.height : start.y;
  const maxW = isLeft ? fixedX - bounds.x : bounds.x + bounds.width - fixedX;
  const maxH = isTop ? fixedY - bounds.y : bounds.y + bounds.height - fixedY;
  const least = Math.min(CROP_MIN, maxW, maxH);
  let width = start.width + (isLeft ? -dx : dx);
  let height = start.height + (isTop ? -dy : dy);
  if (aspect === 'square') width = height = Math.min(Math.max(width, height), maxW, maxH);
  width = Math.max(least, Math.min(width, maxW));
  height = Math.max(least, Math.min(height, maxH));
  if (aspect === 'square') width = height = Math.min(width, height);
  return { x: isLeft ? fixedX - width : fixedX, y: isTop ? fixedY - height : fixedY, width, height };
}

/** What part of the picture lies in the frame; all of it before anything is laid out. */
export function toFractions(frame: LayoutRect, bounds: LayoutRect): CropFractions {
  'worklet';
  if (bounds.width <= 0 || bounds.height <= 0) return { x: 0, y: 0, width: 1, height: 1 };
  const x = from0To1((frame.x - bounds.x) / bounds.width);
  const y = from0To1((frame.y - bounds.y) / bounds.height);
  return {
    x,
    y,
    width: Math.min(1 - x, from0To1(frame.width / bounds.width)),
    height: Math.min(1 - y, from0To1(frame.height / bounds.height)),
  };
}

/** A place as fractions of an area; the middle of one that has no size. */
export function placeIn(x: number, y: number, width: number, height: number): { x: number; y: number } {
  'worklet';
  if (width <= 0 || height <= 0) return { x: 0.5, y: 0.5 };
  return { x: from0To1(x / width), y: from0To1(y / height) };
}

/** How to show a part of a picture: a window in the area, and the whole picture behind it, from the window's corner. */
export function croppedView(
  areaW: number,
  areaH: number,
  mediaW: number,
  mediaH: number,
  crop: CropFractions,
): { window: LayoutRect; media: LayoutRect } {
  'worklet';
  if (crop.width <= 0 || crop.height <= 0) return { window: { ...NOWHERE }, media: { ...NOWHERE } };
  const window = containBox(areaW, areaH, mediaW * crop.width, mediaH * crop.height);
  const [width, height] = [window.width / crop.width, window.height / crop.height];
  return { window, media: { x: -crop.x * width, y: -crop.y * height, width, height } };
}
