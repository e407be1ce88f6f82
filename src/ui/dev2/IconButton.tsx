/*
 * Draws round buttons around one icon, both by way of RoundButton: a general one with an optional
 * accent, ground and count, and one that leads back. Each works out its size, ground and ink from
 * the palette first.
 */
import type { ReactNode } from 'react';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { size as sizes } from '@/design/tokens/dev2Scales';
import { RoundButton } from '../parts/RoundButton';
import { Badge } from './Badge';
import { edged } from './buttonLook';
import { IconBack } from './icons';

type Props = {
  onPress?: () => void;
  label: string;
  /** The icon. */
  children: ReactNode;
  size?: number;
  bordered?: boolean;
  accent?: boolean;
  /** In place of the palette's own ground. */
  fill?: string;
  /** A count over the corner. */
  badge?: number;
};

export function IconButton({ size = sizes.iconButton, bordered = true, accent = false, badge = 0, ...props }: Props) {
  const p = useDev2();
  // The accent wins over `fill`, and `fill` over the palette's own ground.
  const ground = accent ? p.accent.base : (props.fill ?? (p.room ? p.fillStrong : p.fill));
  // The accent and a palette with `room` go without an edge even when `bordered` is true.
  const isEdged = bordered && !accent && !p.room;
  const look = {
    size,
    box: isEdged ? edged(ground, p.hair.base) : { backgroundColor: ground },
    ink: accent ? p.onAccent : p.text,
  };
  // A count of 0 is neither drawn nor said. With 3, "Inbox" is read as "Inbox, 3".
  return (
    <RoundButton
      look={look}
      label={badge ? `${props.label}, ${badge}` : props.label}
      onPress={props.onPress}
      badge={!!badge && <Badge count={badge} />}
    >
      {props.children}
    </RoundButton>
  );
}

/** Leads back, in top bars. */
export function BackButton({
  label = 'Back',
  size = 38,
  onPress,
}: {
  label?: string;
  size?: number;
  onPress?: () => void;
}) {
  const p = useDev2();
  // `reach` stays at 48 and the arrow at 20, whatever `size` the caller gives.
  const look = { size, box: { backgroundColor: p.room ? p.fillStrong : p.fill }, ink: p.text, reach: 48 };
  return (
    <RoundButton look={look} label={label} onPress={onPress}>
      <IconBack size={20} strokeWidth={1.6} color={p.text} />
    </RoundButton>
  );
}
