/*
 * Round and pill buttons in the gold look. Both read the palette from `useTheme`, turn their few
 * options into a `look` and leave the rest to the shared parts, with `PressScale` as the press
 * effect. Callers cannot pass a `look` of their own, since the types leave it out.
 */
import type { ComponentProps } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import type { Palette } from '@/design/tokens/palette';
import { shadowFor } from '@/design/tokens/shadows';
import { classicText } from '@/design/type/classicText';
import { edged } from '@/ui/dev2/buttonLook';
import { PillButton as Pill } from '@/ui/parts/PillButton';
import { RoundButton } from '@/ui/parts/RoundButton';

type CircleProps = Omit<ComponentProps<typeof RoundButton>, 'look'> & {
  size?: number;
  /** In the accent. */
  filled?: boolean;
};

export function CircleButton({ size = 38, filled = false, ...button }: CircleProps) {
  const { c } = useTheme();
  // When filled, edge and ground get the same gold, so no separate outline shows.
  const box = filled ? edged(c.gold, c.gold) : edged(c['bg.raised'], c['rule.strong']);
  return (
    <RoundButton
      look={{ size, box, ink: filled ? c['bg.page'] : c['text.primary'], dim: 0.45, press: PressScale }}
      {...button}
    />
  );
}

type Kind = 'primary' | 'secondary' | 'danger';

type PillProps = Omit<ComponentProps<typeof Pill>, 'look'> & { kind?: Kind };

/**
 * Functions rather than finished styles, because the palette is known only at render. The `Record`
 * makes the compiler ask for an entry whenever a `Kind` is added.
 */
const looks: Record<Kind, (c: Palette) => { box: StyleProp<ViewStyle>; ink: string }> = {
  primary: (c) => ({ box: [{ minHeight: 56, backgroundColor: c.gold }, shadowFor('accent')], ink: c['bg.page'] }),
  secondary: (c) => ({ box: edged(c['bg.raised'], c['rule.strong']), ink: c['text.primary'] }),
  danger: (c) => ({ box: { backgroundColor: c['call.decline'] }, ink: c['ink.on'] }),
};

export function PillButton({ kind = 'primary', ...button }: PillProps) {
  // `apart` is then derived from `trailing`, so it is true just when the caller gives something to
  // stand there.
  const look = looks[kind](useTheme().c);
  return (
    <Pill look={{ ...look, text: classicText('title.bar'), apart: !!button.trailing, press: PressScale }} {...button} />
  );
}
