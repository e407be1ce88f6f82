import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { FadingTick } from '@/ui/classic/Tick';

type Props = {
  label: string;
  sub?: string;
  on: boolean;
  onPress: () => void;
  /** "radio" unless several rows can be on. */
  role?: 'radio' | 'checkbox';
  lead?: ReactNode;
};

export function ChoiceRow({ label, sub, on, onPress, role = 'radio', lead }: Props) {
  const { c } = useTheme();
  return (
    <PressScale
      accessibilityRole={role}
      aria-checked={on}
      accessibilityLabel={sub ? `${label}, ${sub}` : label}
      onPress={onPress}
      style={[styles.row, { borderColor: on ? c.gold : c.rule }]}
    >
      {lead}
      <View style={styles.text}>
        <Text numberOfLines={2}>{label}</Text>
        {sub !== undefined && (
          <Text variant="meta" color={c['text.faint']}>
            {sub}
          </Text>
        )}
      </View>
      {on && <FadingTick size={16} color={c['gold.text']} />}
    </PressScale>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[6],
    paddingHorizontal: space[8],
    paddingVertical: space[4],
    borderWidth: control.hairline,
    borderRadius: radius.md,
  },
  text: { flex: 1, minWidth: 0 },
});
