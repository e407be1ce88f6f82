import type { ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { PressScale } from '@/design/motion/classic/PressScale';
import { space } from '@/design/tokens/sizes';
import { EXPRESSION } from '../expressionSizes';

/** Stickers side by side, on as many lines as they need. */
export function StickerGrid({ children }: { children: ReactNode }) {
  return <ScrollView contentContainerStyle={styles.grid}>{children}</ScrollView>;
}

type CellProps = {
  label: string;
  hint?: string;
  onPress: () => void;
  onHold?: () => void;
  children: ReactNode;
};

export function StickerCell({ label, hint, onPress, onHold, children }: CellProps) {
  return (
    <PressScale
      accessibilityRole="button"
      accessibilityLabel={label}
      accessibilityHint={hint}
      onPress={onPress}
      onLongPress={onHold}
      style={styles.cell}
    >
      {children}
    </PressScale>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: space[4], padding: space[4] },
  cell: { width: EXPRESSION.stickerCell, height: EXPRESSION.stickerCell },
});
