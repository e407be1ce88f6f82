import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { Press } from '@/design/motion';
import { useToggleThumb } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';

/** Only shows the value: the row around it takes the press. */
export function SmallToggle({ value }: { value: boolean }) {
  const { accent, tile2, onAccent, muted } = useDev2();
  const sliding = useToggleThumb(value, 18);
  return (
    <View aria-hidden style={[styles.track, { backgroundColor: value ? accent.base : tile2 }]}>
      <Animated.View style={[styles.knob, { backgroundColor: value ? onAccent : muted }, sliding]} />
    </View>
  );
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
  track: { width: 44, height: 26, padding: 3, borderRadius: radius.pill },
  knob: { width: 20, height: 20, borderRadius: radius.pill },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 14, paddingHorizontal: 16 },
  words: { flex: 1 },
  label: { lineHeight: 18 },
  sub: { marginTop: 2 },
});
