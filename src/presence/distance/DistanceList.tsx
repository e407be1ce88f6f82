import { MotionList, MotionRow } from '@/design/motion';
import { LoadingRows } from '@/ui/people/rows';
import { DashedLine, DistanceRow } from './DistanceRow';
import type { distancesIn } from './distances';

type Props = ReturnType<typeof distancesIn> & {
  /** Without it the user's own place is missing. */
  measurable: boolean;
  /** Why nothing is known of the room yet; null while it is read, absent once it has been. */
  unread?: string | null;
};

/** The people of a room by how far they are, and then those who can't be measured. */
export function DistanceList({ placed, unplaced, measurable, unread }: Props) {
  if (unread === null) return <LoadingRows rows={3} />;
  if (unread) return <DashedLine>{unread}</DashedLine>;
  return (
    <MotionList>
      {measurable ? (
        placed.map((person) => (
          <MotionRow key={person.id}>
            <DistanceRow person={person} />
          </MotionRow>
        ))
      ) : (
        <MotionRow key="unmeasurable">
          <DashedLine>You're not sharing your place yet, so we can't measure distances.</DashedLine>
        </MotionRow>
      )}
      {unplaced.map((person) => (
        <MotionRow key={person.id}>
          <DashedLine who={person}>{person.name} isn't sharing their place with this circle.</DashedLine>
        </MotionRow>
      ))}
    </MotionList>
  );
}
