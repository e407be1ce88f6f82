/*
 * Offers the three ranges as segments in the accent look, with the chosen one and its change
 * handler held by the caller.
 */
import { useDev2 } from '@/design/theme/Dev2Scope';
import { size } from '@/design/tokens/dev2Scales';
import { accentGround } from '@/ui/dev2/buttonLook';
import { inWell, Segments } from '@/ui/dev2/Segmented';

export type Range = 'now' | 'today' | 'week';

/**
 * Callers compare the key, as `DistanceView` does with 'now'; the label is just for reading.
 */
const RANGES: readonly { key: Range; label: string }[] = [
  { key: 'now', label: 'Now' },
  { key: 'today', label: 'Today' },
  { key: 'week', label: 'This week' },
];

/** From when the distances are. */
export function RangeSwitch(choice: { value: Range; onChange: (range: Range) => void }) {
  const palette = useDev2();
  return (
    <Segments
      {...choice}
      {...inWell(palette)}
      choice="When"
      items={RANGES}
      pill={accentGround(palette)}
      cellHeight={size.segment}
      ink={palette.onAccent}
    />
  );
}
