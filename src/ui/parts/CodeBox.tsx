/*
 * Draws one place of a code: its character, or a caret in the accent colour while the place is
 * current and empty. It keeps no state of its own.
 */
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';

type Props = {
  /**
   * Undefined while nothing is typed here. In `CodeEntry` a full code of 6 keeps the box at index
   * 5 current, and its character then rules out the caret.
   */
  character: string | undefined;
  /** The next character typed comes here. */
  isCurrent: boolean;
  style: ComponentProps<typeof Animated.View>['style'];
};

/** The place of one character of a code. */
export function CodeBox({ character, isCurrent, style }: Props) {
  const { accent } = useDev2();
  return (
    <Animated.View style={[styles.box, style]}>
      {character ? (
        <DText s="code" maxFontSizeMultiplier={1.2}>
          {character}
        </DText>
      ) : null}
      {isCurrent && !character && <View style={[styles.caret, { backgroundColor: accent.base }]} />}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  box: {
    flex: 1,
    minWidth: 0,
    height: 58,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: radius.md,
  },
  caret: { width: 2, height: 26, borderRadius: 1 },
});
