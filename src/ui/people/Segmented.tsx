import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { Press } from '@/design/motion';
import { useSlidingPill } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { gradient } from '@/design/tokens/dev2Gradients';
import { radius, size } from '@/design/tokens/dev2Scales';
import { shadow } from '@/design/tokens/dev2Shadows';
import { DText } from '@/design/type/DText';
import { backgroundImage } from '@/platform/backgroundImage';

type Props<Key extends string> = {
  items: readonly { key: Key; label: string }[];
  value: Key;
  onChange: (key: Key) => void;
};

/** One of a few choices. */
export function Segmented<Key extends string>({ items, value, onChange }: Props<Key>) {
  const palette = useDev2();
  const { well, wellRule, accent, onAccent, body } = palette;
  const pill = useSlidingPill(value);
  const pillLook = {
    backgroundColor: accent.base,
    boxShadow: shadow.buttonLift(palette),
    ...backgroundImage(gradient.button(palette)),
  };
  return (
    <View style={[styles.well, { backgroundColor: well, borderColor: wellRule, boxShadow: shadow.well(palette) }]}>
      <View accessibilityRole="tablist" style={styles.cells}>
        {pill.ready && <Animated.View style={[styles.pill, pillLook, pill.style]} />}
        {items.map(({ key, label }) => {
          const selected = key === value;
          return (
            <Press
              key={key}
              accessibilityRole="tab"
              accessibilityLabel={label}
              aria-selected={selected}
              onPress={() => onChange(key)}
              onLayout={pill.onCell(key)}
              hitSlop={{ top: 4, bottom: 4 }}
              style={[styles.cell, selected && !pill.ready && [styles.pill, pillLook]]}
            >
              <DText
                s="body.sm"
                weight={selected ? '600' : '400'}
                color={selected ? onAccent : body}
                numberOfLines={1}
                adjustsFontSizeToFit
              >
                {label}
              </DText>
            </Press>
          );
        })}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  well: { padding: 4, borderWidth: 1, borderRadius: radius.md },
  cells: { flexDirection: 'row', gap: 4 },
  cell: { flex: 1, height: size.segment, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 4 },
  pill: { borderRadius: radius.tile },
});
