/*
 * Draws one bordered row of a list of choices, with a gold border and a tick while it is on. It
 * keeps no state: a press only calls `onPress`, and the parent answers with a new `on`.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, radius, space } from '@/design/tokens/sizes';
import { classicText } from '@/design/type/classicText';
import { FadingTick } from '@/ui/classic/Tick';
import { Row } from '@/ui/parts/Row';

type Props = {
  label: string;
  sub?: string;
  on: boolean;
  onPress: () => void;
  /** "radio" unless several rows can be on. */
  role?: 'radio' | 'checkbox';
  /**
   * Stands in the icon's place, before the label.
   */
  lead?: ReactNode;
};

export function ChoiceRow({ label, sub, on, onPress, role = 'radio', lead }: Props) {
  const { c } = useTheme();
  const look = {
    box: [styles.row, { borderColor: on ? c.gold : c.rule }],
    title: [classicText('body'), { color: c['text.primary'] }],
    detail: [classicText('meta'), { color: c['text.faint'] }],
    press: PressScale,
  };
  // The spoken label joins both texts, so "Everyone except…" is read together with "Pick who to
  // leave out". `aria-checked` tells what the tick and border show by sight.
  return (
    <Row
      look={look}
      icon={lead}
      title={label}
      detail={sub}
      end={on && <FadingTick size={16} color={c['gold.text']} />}
      label={sub ? `${label}, ${sub}` : label}
      accessibilityRole={role}
      aria-checked={on}
      onPress={onPress}
    />
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 52,
    gap: space[6],
    paddingHorizontal: space[8],
    paddingVertical: space[4],
    borderWidth: control.hairline,
    borderRadius: radius.md,
  },
});
