/*
 * Puts a watch room together from parts that share one `core`: its stores, its mutable state `is`,
 * and `act`, through which they call one another. `start` marks the room as open, starts the parts
 * and then lets the opening and the history load without waiting for them. The function it returns
 * undoes this, and may be followed by another `start`.
 */
import { setWatchOpen } from '../openWatch';
import { createAgreement } from './agreement';
import { createCore, type RoomOptions, type WatchCalls } from './core';
import { createHistory } from './history';
import { createOpening } from './opening';
import { createPlayback } from './playback';
import { createPresence } from './presence';
import { createScreenShare } from './screenShare';
import { createStarting } from './starting';
import type { WatchRoom } from './watchRoom';

/** A watch room without its screen. `start` brings it to life, also again when the couple's lock had hidden it for a while. */
export function createWatchRoom(options: RoomOptions, calls: WatchCalls): WatchRoom {
  const core = createCore(options, calls);
  const playback = createPlayback(core);
  const agreement = createAgreement(core);
  const history = createHistory(core);
  const opening = createOpening(core);
  const starting = createStarting(core);
  const presence = createPresence(core);
  const share = createScreenShare(core);

  return {
    ...core.stores,
    ...playback.actions,
    ...history,
    ...opening.actions,
    ...starting.actions,
    ...presence.actions,
    ...share.actions,
    ...share.relay.actions,
    playerEvents: { ...playback.playerEvents, ...opening.pageEvents, ...share.relay.pageEvents },
    start() {
      core.is.isOver = false;
      setWatchOpen(options.roomId);
      const ends = [playback.start(), agreement.start(), share.start(), presence.start()];
      void opening.begin();
      void history.reloadHistory();
      return () => {
        // Saving runs up to its first await right here, so it takes film and position from the
        // stores before the parts end. It must come before `isOver` is set and before `ends` run.
        void core.act.save(true, true);
        core.act.endRelay(true);
        core.is.isOver = true;
        starting.stop();
        setWatchOpen(null);
        for (const end of ends) end();
      };
    },
  };
}
