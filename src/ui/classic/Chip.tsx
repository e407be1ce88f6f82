import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import Animated from 'react-native-reanimated';
import { usePop } from '@/design/motion/classic/feedback';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, icon, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { pickedState } from '@/platform/pickedState';
import { FadingTick } from './Tick';

type Props = {
  label: string;
  selected?: boolean;
  variant?: 'default' | 'gold';
  italic?: boolean;
  /** Shows a tick while it is selected. */
  tick?: boolean;
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
};

/** One of several things to choose. */
export function Chip({
  label,
  selected = false,
  variant = 'default',
  italic = false,
  tick = false,
  onPress,
  style,
}: Props) {
  const { c } = useTheme();
  const pop = usePop(selected);
  const { ground, ink } = looks[variant][selected ? 'selected' : 'atRest'];
  const { place, look } = parted(StyleSheet.flatten(style));
  return (
    <Animated.View style={[styles.place, place, pop]}>
      <PressScale
        accessibilityRole="button"
        {...pickedState(selected)}
        onPress={onPress}
        hitSlop={control.hitSlop}
        style={[styles.chip, { backgroundColor: c[ground] }, look]}
      >
        {tick && selected && <FadingTick size={icon.xs} color={c[ink]} />}
        <Text variant="meta" color={c[ink]} italic={italic} numberOfLines={1} style={styles.label}>
          {label}
        </Text>
      </PressScale>
    </Animated.View>
  );
}

const looks = {
  default: {
    atRest: { ground: 'bg.sunken', ink: 'text.primary' },
    selected: { ground: 'ink', ink: 'ink.on' },
  },
  gold: {
    atRest: { ground: 'gold.wash', ink: 'gold.text' },
    selected: { ground: 'gold', ink: 'bg.page' },
  },
} as const;

/** Where the chip stands among its neighbours, apart from how it looks: only the chip's wrapper has neighbours. */
function parted(style: ViewStyle = {}): { place: ViewStyle; look: ViewStyle } {
  const isPlace = ([key]: [string, unknown]) => /^(alignSelf|flex(Grow|Shrink|Basis)?|margin.*)$/.test(key);
  const all = Object.entries(style);
  return {
    place: Object.fromEntries(all.filter(isPlace)),
    look: Object.fromEntries(all.filter((entry) => !isPlace(entry))),
  };
}

const styles = StyleSheet.create({
  place: { maxWidth: '100%' },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space[2],
    minHeight: control.chipMinHeight,
    paddingHorizontal: space[7],
    borderRadius: radius.full,
  },
  label: { flexShrink: 1, minWidth: 0 },
});
