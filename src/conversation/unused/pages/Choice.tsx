/*
 * Draws a row that acts as a checkbox. It keeps no state: `selected` decides the border, the tick
 * and `aria-checked`, and a press only calls `onPress`, so the row changes once the parent passes
 * a new `selected`.
 */
import { StyleSheet } from 'react-native';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, radius, space } from '@/design/tokens/sizes';
import { classicText } from '@/design/type/classicText';
import { DrawnTick } from '@/ui/classic/Tick';
import { Row } from '@/ui/parts/Row';

type Props = { title: string; detail?: string; selected: boolean; onPress: () => void };

/** One of several things, of which any number can be picked. */
export function Choice({ title, detail, selected, onPress }: Props) {
  const { c } = useTheme();
  // Only the colour of the border depends on `selected`. Its width stays the same, so picking a
  // row doesn't move its content.
  const look = {
    box: [styles.row, { backgroundColor: c['bg.raised'], borderColor: selected ? c.gold : c.rule }],
    title: [classicText('body'), { color: c['text.primary'] }],
    detail: [classicText('micro'), styles.detail, { color: c['text.faint'] }],
    press: PressScale,
  };
  return (
    <Row
      look={look}
      title={title}
      detail={detail}
      end={selected && <DrawnTick size={16} color={c['gold.text']} />}
      accessibilityRole="checkbox"
      aria-checked={selected}
      onPress={onPress}
    />
  );
}

const styles = StyleSheet.create({
  row: { gap: space[6], padding: space[7], borderWidth: control.hairline, borderRadius: radius.md },
  detail: { marginTop: space[1] },
});
