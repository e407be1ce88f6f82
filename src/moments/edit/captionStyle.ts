import type { TextStyle } from 'react-native';
import { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { type } from '@/design/tokens/typeScale';
import { fontFace } from '../momentLook';
import type { CaptionPoint } from '../spark';
import { edgeOf } from './captionPlace';

type Size = { width: number; height: number };

/** Places a caption's box by its middle. The box itself begins at the corner, so that it can be as wide as anywhere. */
export const useCaptionPlace = (frame: Size, at: SharedValue<CaptionPoint>, size: SharedValue<Size>) =>
  useAnimatedStyle(() => ({
    transform: [
      { translateX: edgeOf(at.get().x, size.get().width, frame.width) },
      { translateY: edgeOf(at.get().y, size.get().height, frame.height) },
    ],
  }));

/** How a caption is written. */
export function captionText(font: string | null | undefined): TextStyle {
  const { face, scale } = fontFace(font);
  const size = (type.body.size + 4) * scale;
  return { fontFamily: face, fontSize: Math.round(size), lineHeight: Math.round(size * 1.3), textAlign: 'center' };
}
