import { UnderlineTabs } from '@/ui/dev2/UnderlineTabs';
import { PLACES, type PlaceKey } from './places';

type Props = {
  value: PlaceKey;
  onChange: (place: PlaceKey) => void;
  /** As wide as their words, from the left, in place of equal parts of the width. */
  left?: boolean;
};

export function PlaceTabs({ value, onChange, left = false }: Props) {
  return <UnderlineTabs items={PLACES} value={value} onChange={onChange} spread={!left} quiet />;
}
