import { StyleSheet } from 'react-native';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import { alpha } from '@/design/tokens/colourMaths';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';

type Props = { label: string; onPress: () => void; filled?: boolean };

export function Pill({ label, onPress, filled = false }: Props) {
  const { c } = useTheme();
  const look = filled
    ? { backgroundColor: c['ink.on'], borderColor: c['ink.on'] }
    : { backgroundColor: alpha(c['bg.page'], 0.45), borderColor: alpha(c['ink.on'], 0.25) };
  return (
    <PressScale
      accessibilityRole="button"
      accessibilityLabel={label}
      hitSlop={control.hitSlop}
      onPress={onPress}
      style={[styles.pill, look]}
    >
      <Text variant="label" color={filled ? c['bg.page'] : c['ink.on']} numberOfLines={1}>
        {label}
      </Text>
    </PressScale>
  );
}

const styles = StyleSheet.create({
  pill: {
    flexShrink: 1,
    minHeight: control.buttonMinHeight,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: space[10],
    borderWidth: control.hairline,
    borderRadius: radius.full,
  },
});
