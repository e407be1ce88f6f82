import type { ReactNode } from 'react';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { edged } from '../dev2/buttonLook';
import { RoundButton as Round } from '../parts/RoundButton';

/** Draws an icon in the colour that it gets. */
export type IconIn = (color: string) => ReactNode;

type Props = { label: string; icon: IconIn; onPress?: () => void; disabled?: boolean };

/** Beside a person, for what can be done with them. */
export function RoundAction(props: Props) {
  const { sunken, accent } = useDev2();
  return <RoundButton {...props} size={32} ground={sunken} color={accent.text} />;
}

/** At the end of a page's top bar, as a match for its back button. */
export function RoundIcon(props: Omit<Props, 'disabled'>) {
  const { over, accent } = useDev2();
  return <RoundButton {...props} size={40} ground={over(0.06)} edge={over(0.09)} color={accent.text} />;
}

type RoundButtonProps = Props & { size: number; ground: string; edge?: string; color: string };

export function RoundButton({ icon, size, ground, edge, color, ...props }: RoundButtonProps) {
  const box = edge === undefined ? { backgroundColor: ground } : edged(ground, edge);
  return (
    <Round {...props} look={{ size, box, ink: color, reach: size < 40 ? 44 : 48 }}>
      {icon(color)}
    </Round>
  );
}
