/*
 * Turns a tone and an optional choice into three colours and hands them, with fixed measures, to
 * `PillButton`, which takes the remaining props. A chip without `selected` is a plain action and
 * reports no picked state, while one with `false` reports that it isn't picked.
 */
import type { StyleProp, TextStyle, ViewStyle } from 'react-native';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import type { Palette } from '@/design/tokens/palette';
import { control, space } from '@/design/tokens/sizes';
import { classicText } from '@/design/type/classicText';
import { pickedState } from '@/platform/keys/pickedState';
import type { Icon } from '../icon';
import { PillButton } from '../parts/PillButton';

type Tone = 'accent' | 'danger' | 'quiet';

type Props = {
  label: string;
  onPress?: () => void;
  tone?: Tone;
  /** Left out where there is nothing to choose between. */
  selected?: boolean;
  disabled?: boolean;
  accessibilityLabel?: string;
  icon?: Icon;
  style?: StyleProp<ViewStyle>;
};

/** A small button for something that can be done here. */
export function ActionChip({ tone = 'accent', selected, icon: Icon, ...button }: Props) {
  const { c } = useTheme();
  // A selected chip drops its tone, so a danger and a quiet one look alike once picked.
  const [backgroundColor, borderColor, ink] = selected ? [c.ink, c.ink, c['ink.on']] : looks[tone](c);
  const look = { ...chip, box: [chip.box, { backgroundColor, borderColor }], ink };
  return (
    <PillButton
      {...button}
      {...(selected !== undefined && pickedState(selected))}
      look={look}
      icon={Icon && <Icon size={14} color={ink} />}
    />
  );
}

/** The ground, the edge and the ink. */
const looks: Record<Tone, (c: Palette) => readonly [string, string, string]> = {
  accent: (c) => [c['gold.wash'], c['gold.wash.rule'], c['gold.text']],
  danger: (c) => [c['bg.raised'], c.rust, c.rust],
  // The edge has the colour of the ground and is unseen, but keeps its width, so the chip is as
  // large as in the other tones.
  quiet: (c) => [c['bg.sunken'], c['bg.sunken'], c['text.primary']],
};

/**
 * `reach` adds the slop twice, once for each side of the chip's height.
 */
const chip = {
  box: { minHeight: control.chipMinHeight, paddingHorizontal: space[7], borderWidth: control.hairline },
  text: classicText('meta'),
  gap: space[3],
  dim: 0.45,
  reach: control.chipMinHeight + 2 * control.hitSlop,
  press: PressScale,
};

/** For links in running text. */
export const linkText: TextStyle = { textDecorationLine: 'underline' };
