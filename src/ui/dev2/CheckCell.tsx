/*
 * Draws a round checkbox whose tick and ground follow `checked` alone; a press only calls
 * `onPress`, so the owner has to flip the value.
 */
import { StyleSheet } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { size } from '@/design/tokens/dev2Scales';
import { IconCheck } from './icons';

/**
 * `label` is never drawn. It is what a screen reader says for the box.
 */
type CheckCellProps = { checked: boolean; onPress?: () => void; label: string };

/** A round box to tick. */
export function CheckCell({ checked, onPress, label }: CheckCellProps) {
  const p = useDev2();
  return (
    <Press
      onPress={onPress}
      popOn={checked}
      hitSlop={9}
      accessibilityRole="checkbox"
      accessibilityLabel={label}
      aria-checked={checked}
      style={[
        styles.cell,
        checked ? { backgroundColor: p.accent.base } : [styles.dashed, { borderColor: p.hair.dashStrong }],
      ]}
    >
      {checked && <IconCheck size={13} strokeWidth={2.6} color={p.onAccent} />}
    </Press>
  );
}

/**
 * Width and height include the border in React Native, so the box keeps its size when the dashed
 * edge goes.
 */
const styles = StyleSheet.create({
  cell: {
    width: size.check,
    height: size.check,
    borderRadius: size.check / 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  dashed: { borderWidth: 1.5, borderStyle: 'dashed' },
});
