import type { CallView } from '@/calls/callView';
import { type Icon, lineIcon } from '@/ui/icon';
import { handset } from '@/ui/shapes';

const callIcon = (sign: string) => lineIcon(`${handset}${sign}`, { size: 13, strokeWidth: 1.8 });

/** A handset with an arrow that leaves it, one that comes, or a cross. */
export const callIcons: Record<CallView['icon'], Icon> = {
  outgoing: callIcon('M15 9l6-6M16 3h5v5'),
  incoming: callIcon('M21 3l-6 6M15 4v5h5'),
  missed: callIcon('M16 3l5 5M21 3l-5 5'),
};
