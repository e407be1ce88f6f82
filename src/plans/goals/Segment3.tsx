import { SegmentedGlass } from '@/ui/dev2/Segmented';
import { size } from '@/design/tokens/dev2Scales';

const VIEWS = [
  { key: 'goals', label: 'Goals' },
  { key: 'calendar', label: 'Calendar' },
  { key: 'lists', label: 'Lists' },
] as const;

export type SharedView = (typeof VIEWS)[number]['key'];

type Props = { value: SharedView; onChange: (view: SharedView) => void };

/** Leads from one of a circle's three shared things to the others. */
export function Segment3(props: Props) {
  return <SegmentedGlass items={VIEWS} cellHeight={size.segment} {...props} />;
}
