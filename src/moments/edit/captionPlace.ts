import type { CaptionPoint } from '../spark';

/** How far from the edges of the frame the middle of a caption stays. */
const CAPTION_X = { from: 0.05, to: 0.95 };
const CAPTION_Y = { from: 0.1, to: 0.8 };

export function keepOnFrame({ x, y }: CaptionPoint): CaptionPoint {
  'worklet';
  return {
    x: Math.min(CAPTION_X.to, Math.max(CAPTION_X.from, x)),
    y: Math.min(CAPTION_Y.to, Math.max(CAPTION_Y.from, y)),
  };
}

/** Where a box begins that stands about a place, but never past an edge of the frame. */
export function edgeOf(place: number, box: number, frame: number): number {
  'worklet';
  return Math.min(Math.max(0, frame - box), Math.max(0, place * frame - box / 2));
}
