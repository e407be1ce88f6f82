import type { TextStyle } from 'react-native';
import { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { type } from '@/design/tokens/typeScale';
import { fontFace } from '../momentLook';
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
function edgeOf(place: number, box: number, frame: number): number {
  'worklet';
  return Math.min(Math.max(0, frame - box), Math.max(0, place * frame - box / 2));
}

type Size = { width: number; height: number };

/** Places a caption's box by its middle. */
export const useCaptionPlace = (frame: Size, at: SharedValue<CaptionPoint>, size: SharedValue<Size>) =>
  useAnimatedStyle(() => ({
    left: edgeOf(at.get().x, size.get().width, frame.width),
    top: edgeOf(at.get().y, size.get().height, frame.height),
  }));

/** How a caption is written. */
export function captionText(font: string | null | undefined): TextStyle {
  const { face, scale } = fontFace(font);
  const size = (type.body.size + 4) * scale;
  return { fontFamily: face, fontSize: Math.round(size), lineHeight: Math.round(size * 1.3), textAlign: 'center' };
}
