import type { Room } from '@/rooms/room';

type Props = {
  /** Whose members' moments show. Without one, those of everybody in the user's rooms. */
  circle: Room | null;
  /** What stands there while there are none. */
  empty: { title: string; sub: string };
};

/** The moments on the home tab. They don't show there yet. */
export function HomeMoments(_props: Props) {
  return null;
}
