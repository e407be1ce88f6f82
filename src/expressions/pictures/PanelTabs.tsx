/*
 * Shows the row of tabs that switches between emoji, stickers and GIFs. The chosen tab belongs to
 * the caller: a press only reports a key, and the mark moves when that key comes back as the
 * value.
 */
import { StyleSheet, View } from 'react-native';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import { control } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';

/**
 * The order here is the order on screen. "as const" keeps the keys as literals; without it the
 * type below would widen to any string.
 */
const tabs = [
  { key: 'emoji', label: 'Emoji' },
  { key: 'stickers', label: 'Stickers' },
  { key: 'gifs', label: 'GIFs' },
] as const;

export type PanelTab = (typeof tabs)[number]['key'];

type Props = { value: PanelTab; onChange: (tab: PanelTab) => void };

export function PanelTabs({ value, onChange }: Props) {
  const { c } = useTheme();
  return (
    <View accessibilityRole="tablist" style={styles.row}>
      {tabs.map(({ key, label }) => {
        // A tab that isn't chosen keeps its bottom border but makes it transparent, so the label
        // doesn't shift when the choice changes.
        const isSelected = key === value;
        return (
          <PressScale
            key={key}
            accessibilityRole="tab"
            aria-selected={isSelected}
            onPress={() => onChange(key)}
            style={[styles.tab, { borderColor: isSelected ? c.gold : 'transparent' }]}
          >
            <Text variant="label" color={c[isSelected ? 'gold.text' : 'text.muted']}>
              {label}
            </Text>
          </PressScale>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', height: control.touchMin },
  tab: { flex: 1, alignItems: 'center', justifyContent: 'center', borderBottomWidth: 2 },
});
