import type { PlayerState } from '../players/player';

/** How long it takes to tell a press on pause from a finger on the slider, which begin alike. */
const HOLD_MS = 300;

/** What a player's reports turn out to mean. */
type Told = {
  /** Somebody has pressed play or pause, or a command has arrived. The time is that of the report. */
  onPlaying(playing: boolean, at: number, reportedMs: number, isOwn: boolean): void;
  /** The player has ended something of its own, such as an advert, and the film goes on, whatever the room does. */
  onBack(): void;
  /** The player can play again, and could not since then. */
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
    /** Drops a pause that waits to be told: a command has overtaken it. */
    letGo,
    state: () => last,
    /** The player plays, or will once it has loaded. */
    isOn: () => last === 'playing' || last === 'loading',
    /** The player would play if it could, or is busy with something of its own. */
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
