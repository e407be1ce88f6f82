import type { ReactNode } from 'react';
import { useRooms } from '@/rooms/RoomsContext';
import { NotLoaded, Waiting } from '@/ui/routeStates';

type Props = {
  title: string;
  /** Stands while the rooms are read, if something else than the usual should. */
  waiting?: ReactNode;
};

/** Stands in place of a chat's page while the user's rooms aren't known: the chat may be the couple's, which is locked. */
export function ChatAwaited({ title, waiting = <Waiting title={title} label="Loading chat" /> }: Props) {
  const { failed, loading, refresh } = useRooms();
  if (!failed) return waiting;
  return (
    <NotLoaded
      title={title}
      line="We couldn't load this chat. Try again."
      busy={loading}
      onRetry={() => void refresh()}
    />
  );
}
