import type { ReactNode } from 'react';
import type { Room } from '@/rooms/room';
import { useRoomScope } from '@/rooms/roomScope';
import { NoCircle, NotYours, Waiting } from '@/ui/routeStates';

type Props = {
  title: string;
  /** What is read out until the rooms are known. */
  loading: string;
  /** The room that the address names. */
  param: string | undefined;
  children: (room: Room) => ReactNode;
};

/** A screen about one room: the named one, or else the selected circle. */
export function ForRoom({ title, loading, param, children }: Props) {
  const scope = useRoomScope(param);
  if (scope.phase === 'real') return children(scope.room);
  if (scope.phase === 'loading') return <Waiting title={title} label={loading} />;
  return scope.phase === 'missing' ? <NotYours title={title} /> : <NoCircle title={title} />;
}
