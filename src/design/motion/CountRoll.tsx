import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { type DTextStyle, type } from '@/design/tokens/dev2Type';
import { DText, type DTextProps } from '@/design/type/DText';
import { digitOffset, hasDigits, rollRuns } from './maths';
import { count } from './motionTokens';
import { timed, useMotion } from './useMotion';

type Setting = Pick<DTextProps, 'color' | 'weight' | 'allowFontScaling'> & { s?: DTextStyle };

type Props = Setting & {
  value: string | number;
  /** What is read out in place of the value. */
  label?: string;
};

/** A number whose digits roll when it changes. */
export function CountRoll({ value, label, s = 'figure', ...rest }: Props) {
  const text = String(value);
  const setting = { ...rest, s };
  if (!hasDigits(text)) {
    return (
      <DText {...setting} tabular accessibilityLabel={label}>
        {text}
      </DText>
    );
  }
  return (
    <View style={styles.row} accessible accessibilityRole="text" accessibilityLabel={label ?? text}>
      {rollRuns(text).map(({ key, char, digit }) => (
        <View key={key} aria-hidden>
          {digit === null ? (
            <DText {...setting} tabular>
              {char}
            </DText>
          ) : (
            <Digit {...setting} s={s} digit={digit} />
          )}
        </View>
      ))}
    </View>
  );
}

const digits = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9];

/** A window on the column of all digits. The invisible one measures how high a line is at the phone's font size. */
function Digit({ digit, ...setting }: Setting & { s: DTextStyle; digit: number }) {
  const plan = useMotion();
  const [height, setHeight] = useState(type[setting.s].lineHeight);
  const target = digitOffset(digit, height);
  const offset = useSharedValue(target);
  useEffect(() => offset.set(plan.roll ? timed(target, count.duration, plan) : target), [target, plan]);
  const roll = useAnimatedStyle(() => ({ transform: [{ translateY: offset.get() }] }));
  return (
    <View style={[styles.window, { height }]}>
      <DText
        {...setting}
        tabular
        style={styles.measure}
        onLayout={({ nativeEvent }) => {
          const measured = nativeEvent.layout.height;
          setHeight((known) => (measured > 0 && Math.abs(measured - known) > 0.5 ? measured : known));
        }}
      >
        0
      </DText>
      <Animated.View style={[styles.column, roll]}>
        {digits.map((each) => (
          <DText key={each} {...setting} tabular>
            {each}
          </DText>
        ))}
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-end' },
  window: { overflow: 'hidden' },
  measure: { opacity: 0 },
  column: { position: 'absolute', top: 0, left: 0, right: 0 },
});
