/*
 * Lays sticker cells of one fixed size out in a scrolling grid that fills the width of the window.
 * StickerGrid works out the gaps, and the cells wrap by themselves, so children have to be as wide
 * as StickerCell for the sums to hold.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions } from 'react-native';
import { PressScale } from '@/design/motion/classic/PressScale';
import { space } from '@/design/tokens/sizes';
import { heldMenu } from '@/platform/keys/heldMenu';
import { EXPRESSION } from '../expressionSizes';

const CELL = EXPRESSION.stickerCell;
/**
 * Used both in the sum and as the grid's padding, which have to agree.
 */
const EDGE = space[4];

/** Stickers side by side, on as many lines as they need. What is left of the width stands evenly between them. */
export function StickerGrid({ children }: { children: ReactNode }) {
  const width = useWindowDimensions().width - 2 * EDGE;
  const columns = Math.floor(width / CELL);
  // There is one gap fewer than there are columns. With 340 to fill and cells of 76, four columns
  // leave 36, so three gaps of 12. Rounding down matters: a gap rounded up could push the last
  // cell onto the next line.
  const columnGap = Math.floor((width - columns * CELL) / (columns - 1));
  return <ScrollView contentContainerStyle={[styles.grid, { columnGap }]}>{children}</ScrollView>;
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
      {...heldMenu(onHold)}
      style={styles.cell}
    >
      {children}
    </PressScale>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', rowGap: space[4], padding: EDGE },
  cell: { width: CELL, height: CELL },
});
