import { useEffect, useRef, useState } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View, useWindowDimensions } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { timing } from '@/design/motion/animations';
import { digitOffset, hasDigits, rollRuns } from '@/design/motion/maths';
import { useStill } from '@/design/motion/reducedMotion';
import { motion } from '@/design/tokens/motion';
import { type TextVariant, type } from '@/design/tokens/typeScale';
import { Text } from '@/design/type/Text';
import { ownColours } from '@/platform/screen/ownColours';

type Setting = { variant?: TextVariant; color?: string; style?: StyleProp<TextStyle> };

export type RollingNumberProps = Setting & {
  value: number | string;
  /** What is read out in place of the value. */
  label?: string;
  /** Rolls to its first value as well. */
  rollIn?: boolean;
};

/** A number whose digits roll when it changes. Words between them stand still. */
export function RollingNumber({ value, label, rollIn = false, ...setting }: RollingNumberProps) {
  const text = String(value);
  if (!hasDigits(text)) {
    return (
      <Text {...setting} tabular role={label ? 'group' : undefined} accessibilityLabel={label}>
        {text}
      </Text>
    );
  }
  return (
    <View style={styles.row} accessible accessibilityRole="text">
      <Text {...setting} tabular numberOfLines={1} style={[setting.style, styles.spoken]}>
        {label ?? text}
      </Text>
      {rollRuns(text).map(({ key, char, digit }) =>
        digit === null ? (
          <Text key={key} {...setting} tabular aria-hidden style={[setting.style, styles.words]}>
            {char}
          </Text>
        ) : (
          <DigitColumn key={key} {...setting} digit={digit} rollIn={rollIn} />
        ),
      )}
    </View>
  );
}

const digits = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9];

type ColumnProps = Setting & { digit: number; rollIn?: boolean };

/** A window on the column of all digits. The invisible one measures how high a line is at the phone's font size. */
function DigitColumn({ digit, rollIn = false, ...setting }: ColumnProps) {
  const still = useStill();
  const [height, setHeight] = useState(useExpectedHeight(setting));
  const target = digitOffset(digit, height);
  const offset = useSharedValue(rollIn && !still ? 0 : target);
  const placedFor = useRef(height);
  useEffect(() => {
    const isNewHeight = placedFor.current !== height;
    placedFor.current = height;
    offset.set(still || isNewHeight ? target : timing(target, motion.roll, motion.easeOut));
  }, [target, still]);
  const roll = useAnimatedStyle(() => ({ transform: [{ translateY: offset.get() }] }));
  return (
    <View aria-hidden style={[styles.window, { height }]}>
      <Text
        {...setting}
        tabular
        style={[setting.style, styles.measure]}
        onLayout={({ nativeEvent }) => {
          const measured = nativeEvent.layout.height;
          setHeight((known) => (measured > 0 && Math.abs(measured - known) > 0.5 ? measured : known));
        }}
      >
        0
      </Text>
      <Animated.View style={[styles.column, roll]}>
        {digits.map((each) => (
          <Text key={each} {...setting} tabular>
            {each}
          </Text>
        ))}
      </Animated.View>
    </View>
  );
}

/** Good for the first drawing. The text grows with the phone's font size as figures of one width do. */
function useExpectedHeight({ variant = 'body', style }: Setting): number {
  const { fontScale } = useWindowDimensions();
  const { lineHeight = type[variant].lineHeight } = StyleSheet.flatten(style) ?? {};
  return lineHeight * Math.min(fontScale, 1.5);
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end' },
  spoken: { position: 'absolute', inset: 0, color: 'transparent', ...ownColours }, // the pieces are hidden from screen readers
  words: { maxWidth: '100%' },
  window: { overflow: 'hidden' },
  measure: { opacity: 0 },
  column: { position: 'absolute', top: 0, left: 0, right: 0 },
});
