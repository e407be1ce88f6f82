/*
 * Draws a text button in a filled or a see-through look by joining a fixed shape with theme
 * colours picked on each render. PillButton gets the finished look and does the rest.
 */
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import { alpha } from '@/design/tokens/colourMaths';
import { control, space } from '@/design/tokens/sizes';
import { classicText } from '@/design/type/classicText';
import { edged } from '@/ui/dev2/buttonLook';
import { PillButton } from '@/ui/parts/PillButton';

type Props = { label: string; onPress: () => void; filled?: boolean };

export function Pill({ filled = false, ...button }: Props) {
  const { c } = useTheme();
  // Filled swaps the two theme colours: the ink colour becomes the ground and the page colour the
  // label. Unfilled keeps a 0.45 ground, so a picture behind it stays visible.
  const ground = filled ? edged(c['ink.on'], c['ink.on']) : edged(alpha(c['bg.page'], 0.45), alpha(c['ink.on'], 0.25));
  const look = { ...pill, box: [pill.box, ground], ink: c[filled ? 'bg.page' : 'ink.on'] };
  return <PillButton {...button} look={look} />;
}

const pill = {
  box: { flexShrink: 1, minHeight: control.buttonMinHeight, paddingHorizontal: space[10] },
  text: classicText('label'),
  reach: control.buttonMinHeight + 2 * control.hitSlop,
  press: PressScale,
};
