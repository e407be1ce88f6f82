/*
 * Draws the dots that show how far a PIN has come and the keys that enter it. Neither part keeps
 * the digits: PinPad hands them on through its callbacks, whether they come from a tap or from a
 * keyboard, and PinDots is given only numbers. Whoever uses them holds the PIN and joins the two.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { Pulse } from '@/design/motion/Pulse';
import { useShakeOn } from '@/design/motion/pops';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { useTypedDigits } from '@/platform/keys/typedDigits';
import { IconClose } from '@/ui/dev2/icons';
import { lineIcon } from '@/ui/icon';
import { RoundButton } from '@/ui/parts/RoundButton';

type DotsProps = {
  /** How many digits have been typed. */
  count: number;
  /**
   * How many dots are drawn. It should not be below count: with count 5 and of 4, four dots are
   * filled while the label says "5 of 4".
   */
  of: number;
  /** The PIN was wrong. */
  error?: boolean;
  /** The PIN is being checked, which takes a phone a moment. */
  checking?: boolean;
};

const DOT = 2 * control.dot + 2 * control.hairline;

/** One dot for each digit of a PIN. */
export function PinDots({ count, of, error = false, checking = false }: DotsProps) {
  const { c } = useTheme();
  const shake = useShakeOn(error);
  // An error colours filled and empty dots alike, so it still shows when the digits have been
  // cleared and count is 0.
  const typed = error ? c.rust : c.gold;
  const empty = error ? c.rust : c['rule.strong'];
  return (
    <Animated.View
      accessible
      accessibilityRole="image"
      accessibilityLabel={`PIN, ${count} of ${of} digits entered`}
      aria-busy={checking}
      style={[styles.dots, checking && styles.checking, shake]}
    >
      {Array.from({ length: of }, (_, i) => {
        // With count 2, the dots at 0 and 1 are filled. While checking, the pulses start one after
        // another, with delays of 0, 120, 240 and so on.
        const isTyped = i < count;
        const ground = { borderColor: isTyped ? typed : empty, backgroundColor: isTyped ? typed : 'transparent' };
        return (
          <View key={i} style={[styles.dot, ground]}>
            {checking && <Pulse size={DOT} delay={i * 120} colour={c.gold} />}
          </View>
        );
      })}
    </Animated.View>
  );
}

type PadProps = {
  /**
   * The digit comes as text, so a PIN such as 0451 can keep its leading 0.
   */
  onDigit: (digit: string) => void;
  /**
   * Also called when nothing has been typed, since the pad doesn't know the count. The handler has
   * to cope with an empty PIN.
   */
  onDelete: () => void;
  /** Without it there is no key for a finger or a face. */
  onBiometrics?: () => void;
  /** What Enter does on a keyboard. */
  onEnter?: () => void;
  /**
   * Holds back the digits, the delete key and the keyboard. The key for a finger or a face doesn't
   * take it and can still be pressed.
   */
  disabled?: boolean;
};

const ROWS = ['123', '456', '789'];

/** Keys for a PIN. */
export function PinPad({ onDigit, onDelete, onBiometrics, onEnter, disabled = false }: PadProps) {
  const { c } = useTheme();
  // The disabled keys stop taps only, so the keyboard callbacks have to check for themselves.
  const typed = useTypedDigits(
    (digit) => !disabled && onDigit(digit),
    () => !disabled && onDelete(),
    () => !disabled && onEnter?.(),
  );
  // Serves as the mapping function of Array.from, which walks a row such as "123" character by
  // character, and is called directly for the 0.
  const key = (digit: string) => (
    <Key key={digit} label={digit} disabled={disabled} onPress={() => onDigit(digit)}>
      <Text variant="display.1" tabular>
        {digit}
      </Text>
    </Key>
  );
  return (
    <View {...typed} style={styles.pad}>
      {ROWS.map((digits) => (
        <View key={digits} style={styles.row}>
          {Array.from(digits, key)}
        </View>
      ))}
      <View style={styles.row}>
        {onBiometrics ? (
          <Key label="Unlock with fingerprint or face" onPress={onBiometrics}>
            <IconFace color={c.gold} />
          </Key>
        ) : (
          <View style={styles.key} />
        )}
        {key('0')}
        <Key label="Delete last digit" disabled={disabled} onPress={onDelete}>
          <IconClose size={20} strokeWidth={1.7} color={c['text.muted']} />
        </Key>
      </View>
    </View>
  );
}

type KeyProps = { label: string; onPress: () => void; disabled?: boolean; children: ReactNode };

function Key(button: KeyProps) {
  const { c } = useTheme();
  const box = { backgroundColor: c['bg.raised'], borderWidth: control.hairline, borderColor: c.rule };
  return <RoundButton {...button} look={{ size: KEY, box, ink: c['text.primary'], dim: 0.45 }} />;
}

const IconFace = lineIcon(
  'M4 8V6a2 2 0 0 1 2-2h2M16 4h2a2 2 0 0 1 2 2v2M20 16v2a2 2 0 0 1-2 2h-2M8 20H6a2 2 0 0 1-2-2v-2M9 9.5v1.2M15 9.5v1.2M12 9.5v3.2h-.9M9 15.2a4.4 4.4 0 0 0 6 0',
  { size: 26, strokeWidth: 1.7 },
);

/**
 * Has to stand above styles, which reads it at load, while Key reads it only when it renders. The
 * empty corner has the same size, which keeps the 0 in the middle column when there is no
 * biometrics key.
 */
const KEY = control.tabCentre + space[9];

const styles = StyleSheet.create({
  dots: { flexDirection: 'row', justifyContent: 'center', gap: space[8] },
  checking: { opacity: 0.6 },
  dot: {
    width: DOT,
    height: DOT,
    borderRadius: DOT / 2,
    borderWidth: control.hairline + 1,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pad: { alignItems: 'center', gap: space[8] },
  row: { flexDirection: 'row', gap: space[11] },
  key: { width: KEY, height: KEY },
});
