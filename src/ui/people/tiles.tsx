import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, size } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { accentGround } from '@/ui/dev2/buttonLook';
import type { IconIn } from './RoundButton';

type ActionTileProps = {
  label: string;
  icon: IconIn;
  primary?: boolean;
  disabled?: boolean;
  onPress?: () => void;
  accessibilityLabel?: string;
};

/** One of the things to do with a person, in a row of them. */
export function ActionTile({ label, icon, primary = false, disabled, onPress, accessibilityLabel }: ActionTileProps) {
  const palette = useDev2();
  const { onAccent, sunken, over, text } = palette;
  const surface = primary
    ? { ...accentGround(palette), borderColor: 'transparent' }
    : { backgroundColor: sunken, borderColor: over(0.09) };
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel ?? label}
      onPress={onPress}
      disabled={disabled}
      style={[styles.action, disabled && styles.disabled]}
    >
      <View style={[styles.square, surface]}>{icon(primary ? onAccent : text)}</View>
      <DText s="chip" style={styles.centred}>
        {label}
      </DText>
    </Press>
  );
}

type QuickTileProps = { label: string; icon: IconIn; onPress?: () => void };

/** One of the things to do with a circle, in a row of them. */
export function QuickTile({ label, icon, onPress }: QuickTileProps) {
  const { raised, over, sunken, accent } = useDev2();
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={onPress}
      style={[styles.quick, { backgroundColor: raised, borderColor: over(0.06) }]}
    >
      <View style={[styles.well, { backgroundColor: sunken }]}>{icon(accent.text)}</View>
      <DText s="label" maxFontSizeMultiplier={1.2}>
        {label}
      </DText>
    </Press>
  );
}

type StatusRowProps = {
  icon: IconIn;
  label: string;
  value: string;
  /** There is nothing to know; the value says why. */
  absent?: boolean;
};

/** Something to know about a person. */
export function StatusRow({ icon, label, value, absent = false }: StatusRowProps) {
  const { over, muted, text } = useDev2();
  return (
    <View
      accessible
      role="group"
      accessibilityLabel={`${label}, ${value}`}
      style={[styles.status, absent && styles.absent]}
    >
      <View style={[styles.statusIcon, { backgroundColor: over(0.06) }]}>{icon(muted)}</View>
      <DText s="label" weight="400" style={styles.label}>
        {label}
      </DText>
      <DText s="last" color={absent ? muted : text} style={styles.value}>
        {value}
      </DText>
    </View>
  );
}

const styles = StyleSheet.create({
  action: { flex: 1, alignItems: 'center', gap: 6 },
  square: {
    width: 50,
    height: 50,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: radius.md,
  },
  centred: { textAlign: 'center' },
  disabled: { opacity: 0.5 },
  quick: { flex: 1, gap: 12, padding: 14, borderWidth: 1, borderRadius: radius.md },
  well: { width: 36, height: 36, alignItems: 'center', justifyContent: 'center', borderRadius: radius.tile },
  status: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 10, paddingHorizontal: 14 },
  statusIcon: {
    width: size.rowIcon,
    height: size.rowIcon,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.tile,
  },
  label: { maxWidth: '50%' },
  value: { flexShrink: 1, marginLeft: 'auto', minWidth: 0, maxWidth: 170, textAlign: 'right' },
  absent: { opacity: 0.6 },
});
