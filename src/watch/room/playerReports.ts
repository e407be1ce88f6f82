import type { PlayerState } from '../players/player';

/** A press on pause, and a finger on the slider, begin alike. */
const HOLD_MS = 300;

/** What came of what a player reports. */
type Told = {
  /** Somebody has pressed play or pause, or a command has arrived. The time is that of the report. */
  onPlaying(playing: boolean, at: number, reportedMs: number, isOwn: boolean): void;
  /** Something of the player's own has ended, and the film goes on, whatever the room does by now. */
  onBack(): void;
  /** It can play again, and could not since then. */
  onLoaded(sinceMs: number): void;
};

/**
 * Tells presses from what a player reports by itself. Before an advert it is "unstarted", and then "paused" for as long as
 * that lasts; a dragged slider is "paused", and soon "loading" or "playing" again.
 */
export function createPlayerReports({ onPlaying, onBack, onLoaded }: Told) {
  let last: PlayerState = 'unstarted';
  let isOwn: 'no' | 'maybe' | 'yes' = 'no';
  let held: ReturnType<typeof setTimeout> | null = null;
  let loadingSince: number | null = null;

  function letGo() {
    if (held !== null) clearTimeout(held);
    held = null;
  }

  return {
    /** A new player, which has told nothing yet. */
    reset() {
      letGo();
      last = 'unstarted';
      isOwn = 'no';
      loadingSince = null;
    },
    /** A command overtakes what the player was about to say. */
    letGo,
    state: () => last,
    /** It plays, or will once it has loaded. */
    isOn: () => last === 'playing' || last === 'loading',
    /** It would play if it could, or is busy with something of its own. */
    isBusy: () => last === 'loading' || last === 'unstarted' || isOwn === 'yes',
    isHolding: () => held !== null,
    hear(state: PlayerState, at: number, byItself = false) {
      const nowMs = Date.now();
      letGo();
      last = state;
      if (state === 'loading' || state === 'unstarted') {
        loadingSince ??= nowMs;
        if (state === 'unstarted') isOwn = 'maybe';
        else if (isOwn === 'maybe') isOwn = 'no'; // it is the film that loads
        return;
      }
      if (loadingSince !== null) onLoaded(loadingSince);
      loadingSince = null;
      if (state === 'paused') {
        if (isOwn !== 'no') {
          isOwn = 'yes';
          return;
        }
        held = setTimeout(() => {
          held = null;
          onPlaying(false, at, nowMs, byItself);
        }, HOLD_MS);
        return;
      }
      const wasOwn = isOwn === 'yes';
      isOwn = 'no';
      if (wasOwn) onBack();
      else onPlaying(true, at, nowMs, byItself);
    },
  };
}
