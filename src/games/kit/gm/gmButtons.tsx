/*
 * Buttons for the game screens, each a shared button part handed a `look` built from the current
 * `useGM()` theme. The round ones build theirs in place, while the two pills get theirs from
 * `primary` and `secondary`. Those two are plain functions that take the theme as an argument, so
 * the hook itself runs in the component.
 */
import type { ComponentProps, ReactNode } from 'react';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { edged } from '@/ui/dev2/buttonLook';
import { PillButton, type PillLook } from '@/ui/parts/PillButton';
import { RoundButton } from '@/ui/parts/RoundButton';
import type { GmTheme } from '../look/gmTheme';
import { useGM } from '../look/gameLook';
import { pillText } from '../look/pillText';
import { SoundGlyph } from './glyphs';

type RoundProps = { label: string; onPress?: () => void; children: ReactNode };

export function GMRound({ label, onPress, children }: RoundProps) {
  const { over, stroke } = useGM();
  const look = { size: 38, box: { backgroundColor: over(0.07) }, ink: stroke };
  return (
    <RoundButton look={look} label={label} onPress={onPress}>
      {children}
    </RoundButton>
  );
}

/** The switch for the sounds of games. Its owner answers the press. */
export function GMSoundButton({ on, onPress }: { on: boolean; onPress: () => void }) {
  const { over, stroke, quiet } = useGM();
  return (
    <RoundButton
      look={{ size: 38, box: edged(over(0.08), over(0.12)), ink: stroke, reach: 46 }}
      label="Game sound"
      accessibilityRole="switch"
      aria-checked={on}
      onPress={onPress}
    >
      <SoundGlyph off={!on} color={on ? stroke : quiet} />
    </RoundButton>
  );
}

type PillProps = Omit<ComponentProps<typeof PillButton>, 'look'>;

/**
 * The flat accent lies under a gradient that ends in the same accent at its lower edge, so the
 * pill keeps its colour where no gradient is drawn.
 */
const primary = ({ acc, btnTop, onBtn }: GmTheme, size: number): PillLook => ({
  box: { backgroundColor: acc, ...backgroundImage(`linear-gradient(180deg, ${btnTop}, ${acc})`) },
  text: pillText(size, '600'),
  ink: onBtn,
  dim: 0.6,
});

const secondary = ({ raised, rule, name }: GmTheme): PillLook => ({
  box: edged(raised, rule),
  text: pillText(14),
  ink: name,
  dim: 0.6,
});

/**
 * `size` is taken out before the rest is spread, so it sets the label's text and is not passed to
 * `PillButton` as a prop.
 */
export function GMPrimary({ size = 14, ...button }: PillProps & { /** Of the label. */ size?: number }) {
  return <PillButton look={primary(useGM(), size)} {...button} />;
}

export function GMSecondary(button: PillProps) {
  return <PillButton look={secondary(useGM())} {...button} />;
}
