import { StyleSheet, View } from 'react-native';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { DrawnTick } from '@/ui/classic/Tick';

type Props = { title: string; detail?: string; selected: boolean; onPress: () => void };

/** One of several things, of which any number can be picked. */
export function Choice({ title, detail, selected, onPress }: Props) {
  const { c } = useTheme();
  return (
    <PressScale
      accessibilityRole="checkbox"
      aria-checked={selected}
      onPress={onPress}
      style={[styles.row, { backgroundColor: c['bg.raised'], borderColor: selected ? c.gold : c.rule }]}
    >
      <View style={styles.words}>
        <Text>{title}</Text>
        {detail && (
          <Text variant="micro" color={c['text.faint']}>
            {detail}
          </Text>
        )}
      </View>
      {selected && <DrawnTick size={16} color={c['gold.text']} />}
    </PressScale>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[6],
    padding: space[7],
    borderWidth: control.hairline,
    borderRadius: radius.md,
  },
  words: { flex: 1, gap: space[1] },
});
