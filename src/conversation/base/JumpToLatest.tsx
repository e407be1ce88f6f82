import { IconButton } from '@/ui/classic/IconButton';
import { IconChevronDown } from '@/ui/dev2/icons';
import { newLabel } from '@/ui/unreadLabels';
import { CountBadge } from './CountBadge';

type Props = {
  /** How many have come in below what shows. */
  count: number;
  onPress: () => void;
};

/** Floats over a chat that isn't at its end, and leads there. */
export function JumpToLatest({ count, onPress }: Props) {
  const hasNew = count > 0;
  return (
    <IconButton
      icon={IconChevronDown}
      variant="outline"
      tone="accent"
      lifted
      badge={hasNew && <CountBadge count={count} />}
      accessibilityLabel={hasNew ? `${newLabel(count)}. Go to the newest` : 'Go to the newest message'}
      accessibilityLiveRegion="polite"
      onPress={onPress}
    />
  );
}
