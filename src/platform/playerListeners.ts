import type { PlayerEvents } from './player.types';

/** Who wants to hear of a player. */
export function playerListeners() {
  const listeners = new Set<PlayerEvents>();
  return {
    /** Also when one of them stops listening because of what it hears. */
    tell: (call: (events: PlayerEvents) => void) => [...listeners].forEach(call),
    listen(events: PlayerEvents): () => void {
      const own = { ...events }; // the same record may be handed in twice
      listeners.add(own);
      return () => void listeners.delete(own);
    },
    clear: () => listeners.clear(),
  };
}
