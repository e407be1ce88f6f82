/*
 * Dresses RoundButton in theme colours, `onAccent` on the accent when filled and the text colour
 * on the sunken ground otherwise, and disables it when there is no `onPress`.
 */
import { useDev2 } from '@/design/theme/Dev2Scope';
import type { Icon } from '@/ui/icon';
import { RoundButton } from '@/ui/parts/RoundButton';

type Props = {
  label: string;
  icon: Icon;
  /** Without one it can't be pressed. */
  onPress?: () => void;
  filled?: boolean;
  size?: 36 | 40;
};

/** A round button that is only an icon. */
export function RoundIcon({ icon: Glyph, filled = false, size = 36, ...button }: Props) {
  const { accent, onAccent, sunken, text } = useDev2();
  // Goes into the look and to the glyph alike, so the two can't differ.
  const ink = filled ? onAccent : text;
  const look = { size, box: { backgroundColor: filled ? accent.base : sunken }, ink, reach: 48 };
  return (
    <RoundButton {...button} look={look} disabled={!button.onPress}>
      <Glyph size={17} strokeWidth={1.7} color={ink} />
    </RoundButton>
  );
}
