/*
 * Dresses the shared Segments control in the theme's accent, with a lifted pill, and passes the
 * choices through. It keeps no state: the caller holds the value and changes it in onChange.
 */
import { useDev2 } from '@/design/theme/Dev2Scope';
import { size } from '@/design/tokens/dev2Scales';
import { shadow } from '@/design/tokens/dev2Shadows';
import { accentGround } from '@/ui/dev2/buttonLook';
import { Segments, inWell } from '@/ui/dev2/Segmented';

/**
 * Key is inferred from the caller's keys, so onChange hands back that union, not a plain string.
 */
type Props<Key extends string> = {
  items: readonly { key: Key; label: string }[];
  value: Key;
  onChange: (key: Key) => void;
  uneven?: boolean;
};

/** One of a few choices. */
export function Segmented<Key extends string>(props: Props<Key>) {
  const p = useDev2();
  return (
    <Segments
      {...props}
      {...inWell(p)}
      pill={{ ...accentGround(p), boxShadow: shadow.buttonLift(p) }}
      cellHeight={size.segment}
      ink={p.onAccent}
    />
  );
}
