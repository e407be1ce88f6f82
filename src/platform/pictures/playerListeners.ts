import { createListeners } from '@/listeners';
import type { PlayerEvents } from './player.types';

/** Who wants to hear of a player. */
export function playerListeners() {
  const { add, tell, clear } = createListeners<[call: (events: PlayerEvents) => void]>();
  return { tell, clear, listen: (events: PlayerEvents) => add((call) => call(events)) };
}
