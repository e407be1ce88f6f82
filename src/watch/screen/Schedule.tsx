/*
 * Hands the room's people to the schedule and lets it lead back to the film.
 */
import { useStore } from '@/store';
import { WatchSchedule } from '../plans/WatchSchedule';
import { useWatching } from './WatchContext';

export function Schedule() {
  const { room, roomId, me } = useWatching();
  const partner = useStore(room.partner);
  const members = useStore(room.members);
  const nameOf = (userId: string) =>
    userId === me ? 'You' : members.find((member) => member.userId === userId)?.name || 'Your partner';
  // Reads the mode when pressed, so the film opens in the mode that holds then.
  const open = () => room.show(room.mode.get());
  return <WatchSchedule roomId={roomId} me={me} partner={partner} nameOf={nameOf} onOpen={open} />;
}
