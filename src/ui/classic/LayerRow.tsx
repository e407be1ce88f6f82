/*
 * Lays out one setting as a row: an icon tile, a label with an optional second line, and a switch.
 * The row keeps no state: the value comes from the parent, and a press only goes up through
 * onChange.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { Text } from '@/design/type/Text';
import type { Icon } from '../icon';
import { IconTile } from './IconTile';
import { Toggle } from './Toggle';

type Props = {
  icon: Icon;
  label: string;
  /**
   * An empty string counts as no second line. It is turned into false first, because React Native
   * takes text only inside a Text.
   */
  sub?: string;
  value: boolean;
  onChange?: (value: boolean) => void;
  pad?: number;
};

/** One of the things that a person shares, or doesn't. */
export function LayerRow({ icon, label, sub, value, onChange, pad = 14 }: Props) {
  const { c } = useTheme();
  return (
    <View style={[styles.row, { paddingHorizontal: pad }]}>
      <IconTile icon={icon} />
      <View style={styles.words}>
        <Text style={styles.label}>{label}</Text>
        {!!sub && (
          <Text variant="meta" color={c['text.muted']}>
            {sub}
          </Text>
        )}
      </View>
      <Toggle value={value} onChange={onChange} label={`Share ${label}`} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 12 },
  words: { flex: 1 },
  label: { fontSize: 14.5, lineHeight: 20 },
});
