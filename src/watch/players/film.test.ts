/*
 * Checks what `followFilm` and `filmHandle` make of a phone's player, using a plain object in its
 * place. A test changes that object and fires its events through the helpers of `load`, then
 * compares the list of everything told to the room. Time is faked, because a pause after loading
 * is only told at the one-second report.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { PlayerEvents as PhoneEvents } from '@/platform/pictures/player.types';
import type { VideoPlayer } from '@/platform/pictures/video.types';
import { filmHandle, followFilm } from './film';
import type { PlayerEvents } from './player';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** A phone's player that does what the test says, and what is told of it. */
function load(start = 0) {
  const told: unknown[][] = [];
  let tell: PhoneEvents = {};
  const phone = {
    status: 'loading',
    isLive: false,
    playing: false,
    position: 0,
    duration: 0,
    rate: 1,
    // Moves at once, so the new position can already be read in the events that follow.
    seek: async (to: number) => void (phone.position = to),
    play() {},
    pause() {},
    listen(events: PhoneEvents) {
      tell = events;
      return () => {};
    },
  };
  // Answers to whatever event name is asked for and records it with its values, so an event that
  // nobody expected shows up in `told` too.
  const events = new Proxy(
    {},
    {
      get:
        (_, name) =>
        (...values: unknown[]) =>
          void told.push([name, ...values]),
    },
  );
  const report = vi.fn<(error: unknown, where: string) => void>();
  const player = phone as unknown as VideoPlayer;
  const leave = followFilm(player, start, events as PlayerEvents, report);
  return {
    told,
    phone,
    report,
    leave,
    handle: filmHandle(player),
    // The field is set before the event is sent, since `followFilm` reads `status` from the player
    // and not only from the event.
    status(status: 'loading' | 'ready' | 'failed', error: string | null = null) {
      phone.status = status;
      tell.onStatus?.(status, error);
    },
    playing(playing: boolean) {
      phone.playing = playing;
      tell.onPlaying?.(playing);
    },
    end: () => tell.onEnd?.(),
  };
}

it('tells loading from a pause, also one that was pressed while it loaded', () => {
  const film = load(12);
  film.phone.duration = 90;
  film.status('ready');
  film.playing(true);
  // The first round starts playing again by itself after loading; the second stays still, as if
  // pause was pressed meanwhile.
  for (const pressed of [false, true]) {
    film.status('loading');
    film.playing(false);
    film.status('ready');
    if (!pressed) film.playing(true);
  }
  // The second round is still told as 'loading' up to here; this report settles it as 'paused'.
  // The 'ready' after it must not bring a second onReady.
  vi.advanceTimersByTime(1_000);
  film.status('ready');
  expect(film.told).toEqual([
    ['onReady', 90],
    ...['playing', 'loading', 'playing', 'loading', 'paused'].map((state) => ['onState', state, 12]),
    ['onTime', 12, 90, 1],
  ]);
});

it('says at the end that it ended, and not that anybody paused it', () => {
  const film = load();
  film.status('ready');
  film.playing(true);
  film.end();
  film.playing(false);
  // The first entry is onReady, with null for the unknown length. The stop that follows the end
  // adds nothing.
  expect(film.told.slice(1)).toEqual([['onState', 'playing', 0], ['onEnd']]);
  film.leave();
  vi.advanceTimersByTime(5_000);
  expect(film.told).toHaveLength(3);
});

it('says that it can’t play, and why to the log alone', () => {
  const film = load();
  film.status('failed', 'No decoder.');
  expect(film.told).toEqual([['onError', "This video can't play on this phone. Try another link."]]);
  expect(film.report).toHaveBeenCalledWith(new Error('No decoder.'), 'watch.player');
});

it('leaves a live stream where it is, and says that it has no end', () => {
  const film = load(12);
  // Neither the start of 12 nor the 500 of the commands may move the position from 30, and the
  // length of 36 is ignored.
  Object.assign(film.phone, { isLive: true, position: 30, duration: 36 });
  film.status('ready');
  film.handle.play(500);
  film.handle.pause(500);
  expect([film.told, film.phone.position]).toEqual([[['onReady', Infinity]], 30]);
});
