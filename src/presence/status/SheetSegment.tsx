/*
 * Draws a row of labelled choices with a pill that slides to the chosen one. Each cell reports its
 * layout to the pill's hook, which needs those measurements before the pill can be placed; until
 * then the chosen cell paints its own ground. The value comes from the caller, so a press moves
 * the pill only after the caller has passed the new key back.
 */
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { Press, useSlidingPill } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { useRoomyLine } from '@/design/type/useRoomyLine';

type Props<Key extends string> = {
  items: readonly { key: Key; label: string }[];
  value: Key;
  onChange: (key: Key) => void;
};

/**
 * Shared by the track's border and the pill's offset, which have to change together.
 */
const EDGE = 1;

/**
 * How long something lasts. Each cell gets what its label needs: in four equal ones the longest would be cut. With
 * larger text they take more than one row.
 */
export function SheetSegment<Key extends string>({ items, value, onChange }: Props<Key>) {
  const { field, text, page, muted, over } = useDev2();
  const isRoomy = useRoomyLine() > 1;
  // A cell's position is measured from the track's outer edge, the pill's from inside its border.
  // With a border of 1 and a padding of 4 the first cell lies at 5, and the pill has to go to 4 to
  // cover it.
  const pill = useSlidingPill(value, (cell) => ({ ...cell, x: cell.x - EDGE, y: cell.y - EDGE }));
  return (
    <View
      accessibilityRole="tablist"
      style={[styles.track, isRoomy && styles.rows, { backgroundColor: field, borderColor: over(0.08) }]}
    >
      {pill.ready && <Animated.View style={[styles.pill, { backgroundColor: text }, pill.style]} />}
      {items.map(({ key, label }) => {
        const isChosen = key === value;
        // The label of the chosen cell takes the page's colour at once, so it needs a dark or
        // light ground behind it even before the pill is ready. The pill is drawn ahead of the
        // cells and thus lies beneath their labels.
        return (
          <Press
            key={key}
            accessibilityRole="tab"
            accessibilityLabel={label}
            aria-selected={isChosen}
            hitSlop={{ top: 5, bottom: 5 }}
            onPress={() => onChange(key)}
            onLayout={pill.onCell(key)}
            style={[styles.cell, isChosen && !pill.ready && { backgroundColor: text }]}
          >
            <DText
              s="body.sm"
              weight={isChosen ? '600' : '400'}
              color={isChosen ? page : muted}
              numberOfLines={isRoomy ? undefined : 1}
            >
              {label}
            </DText>
          </Press>
        );
      })}
    </View>
  );
}

/**
 * The cells grow from the width of their content. A plain flex of 1 would start them all from zero
 * and make them equal again.
 */
const styles = StyleSheet.create({
  track: { flexDirection: 'row', gap: 4, padding: 4, borderWidth: EDGE, borderRadius: radius.md },
  rows: { flexWrap: 'wrap' },
  pill: { borderRadius: radius.tile, pointerEvents: 'none' },
  cell: {
    flexGrow: 1,
    flexShrink: 1,
    minHeight: 38,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 4,
    borderRadius: radius.tile,
  },
});
