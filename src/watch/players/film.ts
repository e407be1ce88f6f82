/*
 * Turns a phone player's raw events into the few states a room knows, and a room's commands into
 * calls on that player. Events and a timer both lead to `look`, which compares the player with the
 * last state told and passes on only changes. The function that `followFilm` returns must be
 * called to stop both.
 */
import type { VideoPlayer } from '@/platform/pictures/video.types';
import { isRate } from '../rules/pages';
import type { PlayerEvents, PlayerHandle, PlayerState } from './player';

const REPORT_EVERY_MS = 1_000;
const CANT_PLAY = "This video can't play on this phone. Try another link.";

/**
 * The phone's own player as a room takes it. It reports every second, also while it stands: somebody may drag its slider.
 * `report` hears what the phone says of a failure.
 */
export function followFilm(
  player: VideoPlayer,
  start: number,
  events: PlayerEvents,
  report: (error: unknown, where: string) => void,
): () => void {
  let last: PlayerState = 'unstarted';
  let isReady = false;

  // A length of 0 counts as not known yet and becomes null.
  const duration = () => (player.isLive ? Infinity : player.duration || null);

  function become(state: PlayerState) {
    if (state === last) return;
    last = state;
    events.onState(state, player.position);
  }

  // `isSettled` is true only from the timer. A film that stops after loading is thus told as
  // paused at the next report, not in the short gap before it plays on. One that never played is
  // not told as paused.
  function look(isSettled: boolean) {
    const isLoading = player.status === 'loading';
    if (player.playing) become(isLoading ? 'loading' : 'playing');
    else if (last === 'playing') become(isLoading ? 'loading' : 'paused');
    // between loading and playing it does neither for a moment
    else if (last === 'loading' && isSettled && !isLoading) become('paused');
  }

  function onReady() {
    if (isReady) return;
    isReady = true;
    // Before onReady, so the room hears of a film that was already sent to its start.
    if (start > 0) seek(player, start);
    events.onReady(duration());
  }

  const release = player.listen({
    onStatus(status, error) {
      if (status === 'failed') {
        if (error) report(new Error(error), 'watch.player');
        return events.onError(CANT_PLAY);
      }
      if (status === 'ready') onReady();
      look(false);
    },
    onPlaying: () => look(false),
    onEnd() {
      // Set first, so the stop that comes with the end is not told as somebody's pause.
      last = 'paused';
      events.onEnd();
    },
  });
  // The player may have become ready before anything listened.
  if (player.status === 'ready') onReady();
  const reports = setInterval(() => {
    if (!isReady) return;
    look(true);
    events.onTime(player.position, duration(), player.rate);
  }, REPORT_EVERY_MS);

  return () => {
    release();
    clearInterval(reports);
  };
}

function seek(player: VideoPlayer, at: number) {
  // A live stream is left at its place, also by play and pause.
  if (!player.isLive) void player.seek(at);
}

export const filmHandle = (player: VideoPlayer): PlayerHandle => ({
  play(at) {
    seek(player, at);
    player.play();
  },
  pause(at) {
    player.pause();
    seek(player, at);
  },
  seek: (at) => seek(player, at),
  rate(rate) {
    // A rate that `isRate` refuses is dropped, and the film keeps its speed.
    if (isRate(rate)) player.setRate(rate);
  },
});
