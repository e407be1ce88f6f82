import { StyleSheet } from 'react-native';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, radius, slopFor, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { SideStrip } from '@/ui/parts/SideStrip';

type Props<Key extends string> = {
  items: readonly { key: Key; label: string }[];
  value: Key;
  onChange: (key: Key) => void;
};

/** Where stickers come from, one beside the other. */
export function PackPills<Key extends string>({ items, value, onChange }: Props<Key>) {
  const { c } = useTheme();
  return (
    <SideStrip accessibilityRole="tablist" style={styles.row} contentContainerStyle={styles.pills}>
      {items.map(({ key, label }) => {
        const isSelected = key === value;
        return (
          <PressScale
            key={key}
            accessibilityRole="tab"
            aria-selected={isSelected}
            onPress={() => onChange(key)}
            hitSlop={{ top: slopFor(HEIGHT), bottom: slopFor(HEIGHT) }}
            style={[
              styles.pill,
              { backgroundColor: c[isSelected ? 'gold.wash' : 'plate.tint'] },
              { borderColor: c[isSelected ? 'gold.wash.rule' : 'rule'] },
            ]}
          >
            <Text variant="meta" weight="500" color={c[isSelected ? 'gold.text' : 'text.primary']}>
              {label}
            </Text>
          </PressScale>
        );
      })}
    </SideStrip>
  );
}

const HEIGHT = 32;

const styles = StyleSheet.create({
  row: { height: control.touchMin },
  pills: { alignItems: 'center', gap: space[2], paddingHorizontal: space[4] },
  pill: {
    height: HEIGHT,
    justifyContent: 'center',
    paddingHorizontal: space[6],
    borderWidth: control.hairline,
    borderRadius: radius.full,
  },
});
