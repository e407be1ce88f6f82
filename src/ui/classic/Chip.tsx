/*
 * Looks up two palette names by variant and choice, reads the colours from the theme and leaves
 * the drawing and the press to `PillButton`. The same `selected` also sets the picked state, the
 * pop and the tick, so they can't disagree. The chip keeps no choice of its own: its owner must
 * pass the new `selected` after a press.
 */
import type { StyleProp, ViewStyle } from 'react-native';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, icon, space } from '@/design/tokens/sizes';
import { classicText } from '@/design/type/classicText';
import { pickedState } from '@/platform/keys/pickedState';
import { PillButton } from '../parts/PillButton';
import { FadingTick } from './Tick';

type Props = {
  label: string;
  selected?: boolean;
  variant?: 'default' | 'gold';
  /** There is no italic face, so this changes nothing. */
  italic?: boolean;
  /** Shows a tick while it is selected. */
  tick?: boolean;
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
};

/** One of several things to choose. */
export function Chip({ selected = false, variant = 'default', italic: _italic, tick = false, ...button }: Props) {
  const { c } = useTheme();
  const { ground, ink } = looks[variant][selected ? 'selected' : 'atRest'];
  return (
    <PillButton
      {...button}
      {...pickedState(selected)}
      popOn={selected}
      look={{ ...chip, box: [chip.box, { backgroundColor: c[ground] }], ink: c[ink] }}
      icon={tick && selected && <FadingTick size={icon.xs} color={c[ink]} />}
    />
  );
}

/**
 * Holds names, not colours, so one table serves whichever palette the theme gives. `as const`
 * keeps them literal, which lets the compiler check them against the palette.
 */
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

const chip = {
  box: { minHeight: control.chipMinHeight, paddingHorizontal: space[7] },
  text: classicText('meta'),
  gap: space[2],
  reach: control.chipMinHeight + 2 * control.hitSlop,
  press: PressScale,
};
