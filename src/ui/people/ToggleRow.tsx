import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { SwitchShown } from '../parts/Switch';

/** Only shows the value: the row around it takes the press. */
export function SmallToggle({ value }: { value: boolean }) {
  const { accent, tile2, onAccent, muted, hair } = useDev2();
  const colours = value ? { track: accent.base, knob: onAccent } : { track: tile2, knob: muted, edge: hair.card };
  return <SwitchShown value={value} colours={colours} />;
}

type Props = { label: string; sub?: string; value: boolean; onChange: (value: boolean) => void };

export function ToggleRow({ label, sub, value, onChange }: Props) {
  const { faint } = useDev2();
  return (
    <Press
      accessibilityRole="switch"
      accessibilityLabel={sub ? `${label}, ${sub}` : label}
      aria-checked={value}
      onPress={() => onChange(!value)}
      style={styles.row}
    >
      <View style={styles.words}>
        <DText s="bubble" style={styles.label}>
          {label}
        </DText>
        {!!sub && (
          <DText s="chip" color={faint} style={styles.sub}>
            {sub}
          </DText>
        )}
      </View>
      <SmallToggle value={value} />
    </Press>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 14, paddingHorizontal: 16 },
  words: { flex: 1 },
  label: { lineHeight: 18 },
  sub: { marginTop: 2 },
});
