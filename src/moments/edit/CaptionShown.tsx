/*
 * Draws a caption that can no longer be changed, at a point given as parts of the frame's width
 * and height, not in dp. The point goes through keepOnFrame into one shared value, and onLayout
 * puts the box's measured size into another. useCaptionPlace turns both into the style that places
 * the box.
 */
import { useEffect } from 'react';
import { StyleSheet, Text } from 'react-native';
import Animated, { useSharedValue } from 'react-native-reanimated';
import { useTheme } from '@/design/theme/ThemeContext';
import { alpha } from '@/design/tokens/colourMaths';
import { radius, space } from '@/design/tokens/sizes';
import type { MomentFont } from '../momentLook';
import type { CaptionPoint } from '../spark';
import { keepOnFrame } from './captionPlace';
import { captionText, useCaptionPlace } from './captionStyle';

type Props = { text: string; at: CaptionPoint; frameW: number; frameH: number; font: MomentFont | null };

/** A caption where its author has put it. */
export function CaptionShown({ text, at, frameW, frameH, font }: Props) {
  const { c } = useTheme();
  const place = useSharedValue(keepOnFrame(at));
  const size = useSharedValue({ width: 0, height: 0 });
  const { x, y } = at;
  // useSharedValue takes its argument on the first render only, so a later point has to be set
  // here. It depends on the two numbers, so a new object with the same point sets nothing.
  useEffect(() => place.set(keepOnFrame({ x, y })), [place, x, y]);
  const placed = useCaptionPlace({ width: frameW, height: frameH }, place, size);
  return (
    <Animated.View
      onLayout={({ nativeEvent: { layout } }) => size.set({ width: layout.width, height: layout.height })}
      style={[styles.box, { maxWidth: frameW * 0.9, backgroundColor: alpha(c['bg.page'], 0.55) }, placed]}
    >
      <Text style={[captionText(font), { color: c['ink.on'] }]}>{text}</Text>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  box: {
    position: 'absolute',
    left: 0,
    top: 0,
    paddingHorizontal: space[7],
    paddingVertical: space[4],
    borderRadius: radius.md,
    pointerEvents: 'none',
  },
});
