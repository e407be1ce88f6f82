/*
 * Lists section names and rows of emoji in one FlatList that renders only what is near the view.
 * The height of each row is known beforehand, and the sums of these heights let the list jump to a
 * row it has not drawn yet. The parent owns the rows and the ref, and hears of taps and holds
 * through callbacks that pass down to each cell.
 */
import type { Ref } from 'react';
import { FlatList, Pressable, StyleSheet, Text as PlainText, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { useArrowKeys } from '@/platform/keys/arrowKeys';
import { heldMenu } from '@/platform/keys/heldMenu';
import { EXPRESSION } from '../expressionSizes';
import type { EmojiItem } from './emojiNames';
import type { EmojiRow } from './emojiRows';

/** The height of a section's name. */
export const HEADER = 30;
const HOLD_MS = 300;

type Props = {
  ref: Ref<FlatList<EmojiRow>>;
  rows: readonly EmojiRow[];
  /**
   * Sets the width of a cell, 12.5% for 8 columns, so a last row with fewer emoji keeps them in
   * line instead of spreading them. No row may hold more than this.
   */
  columns: number;
  height: number;
  onPick: (emoji: string) => void;
  /** Also called with null when the finger leaves. */
  onHold: (emoji: string | null) => void;
  /** The same for whoever can't hold it. */
  onPeek: (emoji: string) => void;
};

/** Emoji by section. It knows where each row lies, so it can jump to any. */
export function EmojiGrid({ ref, rows, columns, height, ...does }: Props) {
  const { c } = useTheme();
  const offsets = offsetsOf(rows);
  const look = lookOf(columns, c['text.primary']);
  // The first rendering covers one section name and as many rows of emoji as fill the remaining
  // height. Taps count as handled, so picking an emoji works while a keyboard is open and doesn't
  // just close it.
  return (
    <View {...useArrowKeys({ grid: true })} role="group" accessibilityLabel="Emoji">
      <FlatList
        ref={ref}
        data={rows}
        initialNumToRender={1 + Math.ceil((height - HEADER) / EXPRESSION.emojiCell)}
        windowSize={7}
        removeClippedSubviews
        keyboardShouldPersistTaps="handled"
        getItemLayout={(_, index) => ({ index, length: heightOf(rows[index]), offset: offsets[index] ?? 0 })}
        renderItem={({ item }) =>
          'header' in item ? (
            <Text variant="kicker" accessibilityRole="header" style={styles.header}>
              {item.header}
            </Text>
          ) : (
            <Cells cells={item.cells} look={look} {...does} />
          )
        }
        style={[styles.list, { height }]}
      />
    </View>
  );
}

/** Made once for all cells: a browser takes a style that each makes for itself more slowly than the rest of the cell. */
const lookOf = (columns: number, color: string) =>
  StyleSheet.create({ cell: { width: `${100 / columns}%` }, glyph: { ...GLYPH, color } });

type CellsProps = Pick<Props, 'onPick' | 'onHold' | 'onPeek'> & {
  cells: readonly EmojiItem[];
  look: ReturnType<typeof lookOf>;
};

function Cells({ cells, ...shared }: CellsProps) {
  return (
    <View style={styles.row}>
      {cells.map((item) => (
        <Cell key={item.emoji} item={item} {...shared} />
      ))}
    </View>
  );
}

type CellProps = Omit<CellsProps, 'cells'> & { item: EmojiItem };

function Cell({ item: { emoji, name }, look, onPick, onHold, onPeek }: CellProps) {
  // The cell's own `onLongPress` and `onPressOut` come after the props of `heldMenu`, so they win
  // over any of the same name. Letting go after a plain tap also calls `onHold(null)`, so the
  // parent must take a null that follows no hold. A long press doesn't pick the emoji as well.
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={name}
      accessibilityHint="Adds it to your message. Hold to see it large."
      delayLongPress={HOLD_MS}
      onPress={() => onPick(emoji)}
      {...heldMenu(() => onPeek(emoji), 'See it large')}
      onLongPress={() => onHold(emoji)}
      onPressOut={() => onHold(null)}
      style={look.cell}
    >
      <PlainText allowFontScaling={false} style={look.glyph}>
        {emoji}
      </PlainText>
    </Pressable>
  );
}

/**
 * Has to agree with the heights in the styles below. If one changes alone, rows drift away from
 * their offsets and jumps land beside their goal.
 */
const heightOf = (row: EmojiRow | undefined) => (row && 'header' in row ? HEADER : EXPRESSION.emojiCell);

/**
 * Each row starts where the heights before it end. A name followed by two rows of emoji gives 0,
 * 30 and 30 plus one cell.
 */
function offsetsOf(rows: readonly EmojiRow[]): number[] {
  let below = 0;
  return rows.map((row) => {
    const offset = below;
    below += heightOf(row);
    return offset;
  });
}

/**
 * Height and line height are both that of the cell, which centres the emoji and gives the row the
 * height that `heightOf` reports. The text ignores the phone's font scale for the same reason.
 */
const GLYPH = {
  height: EXPRESSION.emojiCell,
  lineHeight: EXPRESSION.emojiCell,
  fontSize: EXPRESSION.emojiGlyph,
  textAlign: 'center',
} as const;

const styles = StyleSheet.create({
  list: { flexGrow: 0 },
  header: { height: HEADER, lineHeight: HEADER, paddingHorizontal: space[4] },
  row: { flexDirection: 'row', paddingHorizontal: space[3] },
});
