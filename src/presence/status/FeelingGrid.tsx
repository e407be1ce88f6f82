/*
 * Lays out feelings as a grid of radio cells, four in a row, or two when larger text needs the
 * room. The items are cut into rows by the index at which each row starts, and places left over in
 * the last row are filled with empty views. The chosen key is held by the caller: a press only
 * reports a key, and the new value has to come back in for another cell to light up.
 */
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { feelingColour } from '@/design/tokens/dev2People';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { useRoomyLine } from '@/design/type/useRoomyLine';

type Feeling<Key extends string> = { key: Key; label: string };

type Props<Key extends string> = {
  items: readonly Feeling<Key>[];
  value: Key;
  onChange: (key: Key) => void;
};

/** Feelings in their colours, to choose one of. All cells are as wide, also where the last row has fewer. */
export function FeelingGrid<Key extends string>({ items, value, onChange }: Props<Key>) {
  const inARow = useRoomyLine() > 1 ? 2 : 4;
  // The index of the first item of each row. Seven items give 0 and 4 with four in a row, and 0,
  // 2, 4 and 6 with two.
  const starts = items.map((_, i) => i).filter((i) => i % inARow === 0);
  return (
    <View accessibilityRole="radiogroup" accessibilityLabel="Feeling" style={styles.rows}>
      {starts.map((start) => (
        <View key={start} style={styles.row}>
          {Array.from({ length: inARow }, (_, column) => {
            // Undefined past the last item. With seven items in rows of four, the second row has
            // 4, 5 and 6 and then one gap; the empty view there takes an equal share of the width,
            // without which the three cells would stretch.
            const feeling = items[start + column];
            if (!feeling) return <View key={column} style={styles.place} />;
            return (
              <FeelingCell
                key={column}
                feeling={feeling}
                isChosen={feeling.key === value}
                onPress={() => onChange(feeling.key)}
              />
            );
          })}
        </View>
      ))}
    </View>
  );
}

/**
 * The key is a plain string here. The grid's closure keeps the narrower type, so onChange still
 * gets one of its own keys.
 */
type FeelingCellProps = { feeling: Feeling<string>; isChosen: boolean; onPress: () => void };

function FeelingCell({ feeling, isChosen, onPress }: FeelingCellProps) {
  const { theme, field, text, over } = useDev2();
  const { dot, bg, fg } = feelingColour(feeling.key, theme);
  // Both looks have a border colour for the same border width, so choosing a cell doesn't shift
  // its content.
  const ground = isChosen
    ? { backgroundColor: bg, borderColor: fg } // its ground and its dot hardly differ from the others'
    : { backgroundColor: field, borderColor: over(0.08) };
  return (
    <Press
      accessibilityRole="radio"
      accessibilityLabel={feeling.label}
      aria-checked={isChosen}
      popOn={isChosen}
      onPress={onPress}
      style={[styles.place, styles.cell, ground]}
    >
      <View style={[styles.dot, { backgroundColor: dot }]} />
      <DText s="last" weight={isChosen ? '600' : '400'} color={isChosen ? fg : text} numberOfLines={1}>
        {feeling.label}
      </DText>
    </Press>
  );
}

const styles = StyleSheet.create({
  rows: { gap: space.g8 },
  row: { flexDirection: 'row', gap: space.g8 },
  place: { flex: 1, minWidth: 0 },
  cell: {
    alignItems: 'center',
    gap: space.g8,
    paddingVertical: space.g14,
    borderWidth: 1.5,
    borderRadius: radius.md,
  },
  dot: { width: 16, height: 16, borderRadius: 8 },
});
