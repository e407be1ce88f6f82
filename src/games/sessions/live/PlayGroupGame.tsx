import { useLocalSearchParams } from 'expo-router';
import { isRealRoom } from '@/rooms/realRoom';
import { NotHere } from '@/ui/routeStates';
import { Game } from './Game';

/** A game of a circle, from its lobby to its result. */
export const PlayGroupGame = () => <PlayGame headToHead={false} />;

/** The same in a couple's room. */
export const PlayCoupleGame = () => <PlayGame headToHead />;

function PlayGame({ headToHead }: { headToHead: boolean }) {
  const { id, voice } = useLocalSearchParams<{ id: string; voice?: string }>();
  if (!isRealRoom(id)) return <NotHere title="Game" />;
  return <Game key={id} id={id} carried={voice === '1'} headToHead={headToHead} />;
}
