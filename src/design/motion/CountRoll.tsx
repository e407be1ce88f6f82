import { useEffect, useState } from 'react';
import { PixelRatio, StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { type DTextStyle, type } from '@/design/tokens/dev2Type';
import { DText, type DTextProps } from '@/design/type/DText';
import { ownColours } from '@/platform/screen/ownColours';
import { digitOffset, hasDigits, rollRuns, rollWords } from './maths';
import { count } from './motionTokens';
import { timed, useMotion } from './useMotion';

type Setting = Pick<DTextProps, 'color' | 'weight' | 'allowFontScaling'> & { s?: DTextStyle };

type Props = Setting & {
  value: string | number;
  /** What is read out in place of the value. */
  label?: string;
};

/** A number whose digits roll when it changes. Until then it is one plain text, as nearly all of a long list stay. */
export function CountRoll({ value, label, s = 'figure', ...rest }: Props) {
  const text = String(value);
  const [shown, setShown] = useState<{ text: string; last?: string }>({ text });
  if (text !== shown.text) setShown({ text, last: shown.text });
  const setting = { ...rest, s };
  if (shown.last === undefined || !hasDigits(text)) {
    return (
      <DText {...setting} tabular role={label ? 'group' : undefined} accessibilityLabel={label}>
        {text}
      </DText>
    );
  }
  const before = new Map(rollRuns(shown.last).map(({ key, digit }) => [key, digit]));
  return (
    <View style={styles.row} accessible accessibilityRole="text">
      <DText {...setting} numberOfLines={1} style={styles.spoken}>
        {label ?? text}
      </DText>
      {rollWords(text).map((runs) => (
        <View key={runs.at(-1)?.key} aria-hidden style={styles.word}>
          {runs.map(({ key, char, digit }) =>
            digit === null ? (
              <DText key={key} {...setting} tabular>
                {char.replace(' ', '\u00A0')}
              </DText>
            ) : (
              <Digit key={key} {...setting} s={s} digit={digit} from={before.get(key) ?? digit} />
            ),
          )}
        </View>
      ))}
    </View>
  );
}

const digits = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9];

type DigitProps = Setting & { s: DTextStyle; digit: number; from: number };

/** A window on the column of all digits. The invisible one measures how high a line is at the phone's font size. */
function Digit({ digit, from, ...setting }: DigitProps) {
  const plan = useMotion();
  const scale = setting.allowFontScaling === false ? 1 : PixelRatio.getFontScale();
  const [height, setHeight] = useState(type[setting.s].lineHeight * scale);
  const target = digitOffset(digit, height);
  const offset = useSharedValue(digitOffset(from, height));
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
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end' },
  word: { flexDirection: 'row', alignItems: 'flex-end' },
  spoken: { position: 'absolute', inset: 0, color: 'transparent', ...ownColours }, // the digits are hidden from screen readers
  window: { overflow: 'hidden' },
  measure: { opacity: 0 },
  column: { position: 'absolute', top: 0, left: 0, right: 0 },
});
