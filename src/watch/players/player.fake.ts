import type { PlayerEvents, PlayerHandle, PlayerState } from './player';

type Habits = {
  /** Numbers from 0 to 1. */
  random(): number;
  /** How long it loads after each skip, in ms. */
  loadMs: number;
  /** How often an advert comes before it plays, from 0 to 1. */
  adverts?: number;
  /** It plays at one speed, whatever it is told. */
  refusesRates?: boolean;
  /** Endless for a live stream. It takes no place, and tells it from where its list begins, which moves on. */
  duration?: number;
};

/**
 * A player that behaves as YouTube's does in its page: it says "paused" when its slider is dragged and before an advert,
 * during which it stands still and takes no command. Seconds.
 */
export function fakePlayer(start: number, events: PlayerEvents, habits: Habits) {
  const { random, loadMs, adverts = 0, refusesRates = false, duration = 3_000 } = habits;
  const timers = new Set<ReturnType<typeof setTimeout>>();
  let place = { at: start, ms: Date.now() };
  let state: PlayerState = 'unstarted';
  let hasPlayed = false;
  let inAdvert = false;
  let isFrozen = false;
  let rate = 1;
  let loading: ReturnType<typeof setTimeout> | null = null;

  const later = (ms: number, work: () => void) => {
    const timer = setTimeout(() => {
      timers.delete(timer);
      work();
    }, ms);
    timers.add(timer);
    return timer;
  };
  const moves = () => state === 'playing' && !isFrozen && !inAdvert;
  const isLive = duration === Infinity;
  function at() {
    const now = place.at + (moves() ? ((Date.now() - place.ms) / 1000) * rate : 0);
    return isLive ? now % 7 : Math.min(duration, now);
  }
  const put = (to = at()) => void (place = { at: to, ms: Date.now() });

  /** What it tells takes a moment to come out of its page. */
  function become(next: PlayerState, says: PlayerState = next) {
    put();
    state = next;
    const told = at();
    later(30, () => events.onState(says, told));
  }

  function stopLoading() {
    if (loading !== null) clearTimeout(loading);
    loading = null;
  }

  function load(then: () => void) {
    stopLoading();
    become('loading');
    loading = later(loadMs * (0.5 + random()), then);
  }

  function play() {
    if (state === 'playing' || state === 'loading') return;
    if (random() < adverts) return advert();
    load(() => become('playing'));
    hasPlayed = true;
  }

  function advert() {
    inAdvert = true;
    become('unstarted');
    become('paused');
    later(5_000 + random() * 15_000, () => {
      inAdvert = false;
      hasPlayed = true;
      become('playing');
    });
  }

  function pause() {
    stopLoading();
    if (state === 'playing' || state === 'loading') become('paused');
  }

  function seek(to: number) {
    if (isLive) return;
    const wasPlaying = state === 'playing' || state === 'loading';
    put(to);
    if (wasPlaying) load(() => become('playing'));
  }

  /** Puts the film there without playing it, which a skip would do. */
  function cue(to: number) {
    put(to);
    become('unstarted');
  }

  const handle: PlayerHandle = {
    play(to) {
      if (inAdvert) return;
      seek(to);
      play();
    },
    pause(to) {
      if (inAdvert) return;
      if (!hasPlayed) return cue(to);
      pause();
      seek(to);
    },
    seek(to) {
      if (inAdvert) return;
      if (hasPlayed) seek(to);
      else cue(to);
    },
    rate(to) {
      if (refusesRates) return;
      put();
      rate = to;
    },
  };

  later(200 + random() * loadMs, () => events.onReady(duration));
  const reports = setInterval(() => {
    if (isFrozen) return;
    events.onTime(at(), duration, rate);
    if (at() < duration || state !== 'playing') return;
    put();
    state = 'paused';
    events.onEnd();
  }, 1_000);

  return {
    handle,
    at,
    /** Or would, if it could. */
    plays: () => (state === 'playing' || state === 'loading') && !inAdvert,
    isBusy: () => inAdvert || state === 'loading',
    /** What somebody does in the player itself. */
    press() {
      if (inAdvert) return;
      if (state === 'playing' || state === 'loading') pause();
      else play();
    },
    drag(to: number, ms = 50) {
      if (inAdvert || !hasPlayed) return;
      const wasPlaying = state === 'playing' || state === 'loading';
      if (wasPlaying) pause();
      put(to);
      if (wasPlaying) later(ms, play);
    },
    /** The app is behind another one, and the phone lets nothing of it run. */
    freeze(on: boolean) {
      put();
      isFrozen = on;
      put();
    },
    end() {
      clearInterval(reports);
      timers.forEach(clearTimeout);
    },
  };
}

export type FakePlayer = ReturnType<typeof fakePlayer>;
