import { within } from '@/within';
import type { CaptionPoint } from '../spark';

/** How far from the edges of the frame the middle of a caption stays. */
const CAPTION_X = { from: 0.05, to: 0.95 };
const CAPTION_Y = { from: 0.1, to: 0.8 };

export function keepOnFrame({ x, y }: CaptionPoint): CaptionPoint {
  'worklet';
  return {
    x: within(x, CAPTION_X.from, CAPTION_X.to),
    y: within(y, CAPTION_Y.from, CAPTION_Y.to),
  };
}

/** Where a box begins that stands about a place, but never past an edge of the frame. */
export function edgeOf(place: number, box: number, frame: number): number {
  'worklet';
  return Math.min(Math.max(0, frame - box), Math.max(0, place * frame - box / 2));
}
