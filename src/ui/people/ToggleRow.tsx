/*
 * Draws a labelled row that acts as one switch, with a small toggle at its end as a picture of the
 * value. The value belongs to the caller: a press asks for its opposite, and the picture changes
 * once the new value comes back in.
 */
import { StyleSheet } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { dev2Text } from '@/design/type/dev2Text';
import { Row } from '../parts/Row';
import { SwitchShown } from '../parts/Switch';

/** Only shows the value: the row around it takes the press. */
export function SmallToggle({ value }: { value: boolean }) {
  const { accent, tile2, onAccent, muted, hair } = useDev2();
  // Only the off state has an edge round its track.
  const colours = value ? { track: accent.base, knob: onAccent } : { track: tile2, knob: muted, edge: hair.card };
  return <SwitchShown value={value} colours={colours} />;
}

type Props = { label: string; sub?: string; value: boolean; onChange: (value: boolean) => void };

export function ToggleRow({ label, sub, value, onChange }: Props) {
  const { text, faint } = useDev2();
  const look = {
    box: styles.row,
    title: [dev2Text('bubble'), styles.label, { color: text }],
    detail: [dev2Text('chip'), styles.sub, { color: faint }],
  };
  // Role and checked state sit on the row, as the row is what gets pressed.
  return (
    <Row
      look={look}
      title={label}
      detail={sub}
      end={<SmallToggle value={value} />}
      label={sub ? `${label}, ${sub}` : label}
      accessibilityRole="switch"
      aria-checked={value}
      onPress={() => onChange(!value)}
    />
  );
}

const styles = StyleSheet.create({
  row: { gap: 12, paddingVertical: 14, paddingHorizontal: 16 },
  label: { lineHeight: 18 },
  sub: { marginTop: 2 },
});
