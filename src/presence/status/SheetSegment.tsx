import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { Press, useSlidingPill } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';

type Props<Key extends string> = {
  items: readonly { key: Key; label: string }[];
  value: Key;
  onChange: (key: Key) => void;
};

const EDGE = 1;

/** How long something lasts. Each cell gets what its label needs: in four equal ones the longest would be cut. */
export function SheetSegment<Key extends string>({ items, value, onChange }: Props<Key>) {
  const { field, text, page, muted, over } = useDev2();
  const pill = useSlidingPill(value, (cell) => ({ ...cell, x: cell.x - EDGE, y: cell.y - EDGE }));
  return (
    <View accessibilityRole="tablist" style={[styles.track, { backgroundColor: field, borderColor: over(0.08) }]}>
      {pill.ready && <Animated.View style={[styles.pill, { backgroundColor: text }, pill.style]} />}
      {items.map(({ key, label }) => {
        const isChosen = key === value;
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
              numberOfLines={1}
              maxFontSizeMultiplier={1.1}
            >
              {label}
            </DText>
          </Press>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  track: { flexDirection: 'row', gap: 4, padding: 4, borderWidth: EDGE, borderRadius: radius.md },
  pill: { borderRadius: radius.tile, pointerEvents: 'none' },
  cell: {
    flexGrow: 1,
    flexShrink: 1,
    height: 38,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 4,
    borderRadius: radius.tile,
  },
});
