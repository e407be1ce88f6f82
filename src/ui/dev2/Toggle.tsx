/*
 * Dresses the common `Switch` in this design's colours and size, and hands value, label and
 * handler through unchanged.
 */
import { useDev2 } from '@/design/theme/Dev2Scope';
import { size } from '@/design/tokens/dev2Scales';
import { Switch } from '../parts/Switch';

type Props = { value: boolean; onChange: (value: boolean) => void; label: string; small?: boolean; disabled?: boolean };

const large = { width: size.toggleW, height: size.toggleH, knob: size.toggleKnob, corner: size.toggleH / 2 };

export function Toggle({ small = false, ...props }: Props) {
  const { accent, onAccent, tile2, muted, hair } = useDev2();
  // Only the switched-off look has an edge.
  const colours = props.value ? { track: accent.base, knob: onAccent } : { track: tile2, knob: muted, edge: hair.card };
  // A small one passes no size and leaves it to `Switch`.
  return <Switch {...props} size={small ? undefined : large} colours={colours} />;
}
