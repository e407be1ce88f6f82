import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { accentGround } from './buttonLook';

type Props = {
  label: string;
  onPress?: () => void;
  /** The icon. */
  children: ReactNode;
  primary?: boolean;
  round?: boolean;
  disabled?: boolean;
};

/** An icon on a tile, with its label below. */
export function IconAction({ label, onPress, children, primary = false, round = false, disabled = false }: Props) {
  const p = useDev2();
  const ground = primary ? accentGround(p) : { backgroundColor: p.raised, borderWidth: 1, borderColor: p.hair.base };
  return (
    <Press
      onPress={onPress}
      disabled={disabled}
      accessibilityRole="button"
      accessibilityLabel={label}
      style={[styles.action, disabled && styles.disabled]}
    >
      <View style={[styles.tile, round && styles.round, ground]}>{children}</View>
      <DText s="chip" color={p.body} style={styles.label}>
        {label}
      </DText>
    </Press>
  );
}

const styles = StyleSheet.create({
  action: { minWidth: 64, alignItems: 'center', gap: 6 },
  disabled: { opacity: 0.5 },
  tile: { width: 50, height: 50, borderRadius: radius.md, alignItems: 'center', justifyContent: 'center' },
  /** Larger than the others of its row, around the same middle. */
  round: { width: 56, height: 56, marginVertical: -3, borderRadius: 28 },
  label: { textAlign: 'center' },
});
