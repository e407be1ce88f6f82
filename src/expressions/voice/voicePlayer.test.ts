/*
 * Tests the shared player, the notes that use it and the remembered speed against a scripted
 * phone, under fake timers. `phone` gives two notes, a and b, and the players made for them;
 * setting the audio mode and seeking stay unanswered until a test takes an answer from `waiting`
 * or calls `settle`. So a test can press, move or stop a note between question and answer, and
 * then act the phone's part with `reach`, `turn`, `end` and `fail`.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { AudioPlayer } from '@/platform/sound/audio.types';
import type { PlayerEvents, PlayerStatus } from '@/platform/pictures/player.types';
import { createStore } from '@/store';
import type { Speed } from '../playback';
import { createSpeed } from './useSpeed';
import { createPlayedNote } from './playedNote';
import { createVoicePlayer } from './voicePlayer';

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => void vi.useRealTimers());

const LENGTH = 60;

/** Two notes on a phone whose every answer waits until the test goes on with it. */
function phone() {
  // The answers still owed, oldest first. Called with true, one refuses instead.
  const waiting: ((isRefused?: boolean) => void)[] = [];
  const players: ReturnType<typeof scripted>[] = [];
  const speed = createStore<Speed>(1);
  const later = () =>
    new Promise<void>((resolve, reject) => waiting.push((no) => (no ? reject(new Error('refused')) : resolve())));

  function scripted(uri: string) {
    const heard: PlayerEvents[] = [];
    const player = {
      uri,
      status: 'loading' as PlayerStatus,
      playing: false,
      position: 0,
      duration: 0,
      rate: 1,
      isOpen: true,
      play: () => void (player.playing = player.isOpen),
      pause: () => void (player.playing = false),
      seek: (to: number) => later().then(() => void (player.position = to)),
      setRate: (rate: number) => void (player.rate = rate),
      setLooping() {},
      setVolume() {},
      listen(events: PlayerEvents) {
        // Listeners stay, as taking one away does nothing here; `tell` falls silent through
        // `isOpen` once the player is released.
        heard.push(events);
        return () => {};
      },
      release: () => void Object.assign(player, { isOpen: false, playing: false }),
      tell: (what: (events: PlayerEvents) => void) => player.isOpen && heard.forEach(what),
      // Also marks the player as loaded, so that the time limit for loading no longer ends the
      // note.
      reach(position: number) {
        Object.assign(player, { status: 'ready', duration: LENGTH, position });
        player.tell(({ onTime }) => onTime?.(position));
      },
      turn(playing: boolean) {
        player.playing = playing;
        player.tell(({ onPlaying }) => onPlaying?.(playing));
      },
      end: () => player.tell(({ onEnd }) => onEnd?.()),
      fail: () => player.tell(({ onStatus }) => onStatus?.('failed', 'broken')),
    };
    return player satisfies AudioPlayer;
  }

  const display = { holds: 0 };
  const voicePlayer = createVoicePlayer({
    speed,
    // Counts the holds on the display, so one that was let go twice would show as -1.
    keepAwake() {
      display.holds++;
      return () => void display.holds--;
    },
    setAudioMode: later,
    createAudioPlayer(uri) {
      const player = scripted(String(uri));
      players.push(player);
      return player;
    },
  });
  const note = (uri: string) => {
    const { state, ...rest } = createPlayedNote(voicePlayer);
    const toggle = () => void rest.toggle(uri, LENGTH);
    return { ...rest, uri, toggle, goTo: (to: number) => rest.goTo(to, LENGTH), now: state.get };
  };
  /** Lets the phone answer all that it was asked. */
  async function settle(isRefused = false) {
    await vi.advanceTimersByTimeAsync(0);
    // An answer can lead to the next question: once the audio mode is set, a note that starts at
    // 12 asks for a seek. Hence the loop, with time for promises to run in between.
    while (waiting.length > 0) {
      waiting.shift()?.(isRefused);
      await vi.advanceTimersByTimeAsync(0);
    }
  }
  return { a: note('a'), b: note('b'), players, speed, waiting, settle, display };
}

it('plays one note at a time, and each shows what it does, however they are pressed, moved and left', async () => {
  // Goes through all 4,096 ways to do four of the eight deeds in a row. The digits of `run` in
  // base 8 choose them, lowest first: 8 gives 0, 1, 0, 0, so a, b, a and a are toggled.
  for (let run = 0; run < 8 ** 4; run++) {
    const { a, b, players, waiting, settle } = phone();
    const last = () => players.at(-1);
    const deeds = [
      a.toggle,
      b.toggle,
      () => a.goTo(30),
      a.stop,
      () => waiting.shift()?.(),
      () => waiting.shift()?.(true),
      () => last()?.reach(20),
      () => last()?.end(),
    ];
    for (let rest = run, n = 0; n < 4; n++, rest = Math.floor(rest / 8)) {
      deeds[rest % 8]?.();
      await vi.advanceTimersByTimeAsync(0);
      expect(players.filter(({ isOpen }) => isOpen).length).toBeLessThanOrEqual(1);
    }
    await settle();
    const sounding = players.filter(({ playing }) => playing).map(({ uri }) => uri);
    const shown = [a, b].filter(({ now }) => now().status === 'playing').map(({ uri }) => uri);
    // Whatever has happened, a note shows as playing exactly when its player sounds.
    expect(shown).toEqual(sounding);
    a.stop();
    b.stop();
    expect(players.filter(({ isOpen }) => isOpen)).toEqual([]);
  }
});

it('keeps the display on while a note sounds, and no longer', async () => {
  const { a, players, settle, display } = phone();
  a.toggle();
  await settle();
  players[0]?.turn(true);
  expect(display.holds).toBe(1);
  a.toggle();
  players[0]?.turn(false);
  expect(display.holds).toBe(0);
  // The phone goes on with a note that the user has paused. That takes hold of the display again,
  // and the end must let go of it.
  players[0]?.turn(true);
  players[0]?.end();
  expect(display.holds).toBe(0);
});

it('pauses a note where it was when another one starts, and goes on from there', async () => {
  const { a, b, players, settle } = phone();
  a.toggle();
  await settle();
  players[0]?.reach(12);
  b.toggle();
  await settle();
  expect(a.now()).toMatchObject({ status: 'paused', at: 12 });
  expect(b.now()).toMatchObject({ status: 'playing', at: 0 });
  // Needs a third player, as the first was released when b took over. The new one stands at 0, so
  // it is sent to the 12 that a has kept.
  a.toggle();
  await settle();
  expect(players.map(({ position, isOpen }) => [position, isOpen])).toEqual([
    [12, false],
    [0, false],
    [12, true],
  ]);
});

it('shows when the phone pauses a note and goes on with it, but not with one that the user has paused', async () => {
  const { a, players, settle } = phone();
  a.toggle();
  await settle();
  const [player] = players;
  player?.reach(12);
  player?.turn(false);
  expect(a.now()).toMatchObject({ status: 'paused', at: 12 });
  player?.turn(true);
  expect(a.now().status).toBe('playing');
  a.toggle();
  // The player says that it plays while the note is held as paused, so it is paused again and the
  // note isn't told.
  player?.turn(true);
  expect(a.now().status).toBe('paused');
  expect(player?.playing).toBe(false);
});

it('starts where a finger left the track, and from the beginning at the very end', async () => {
  const { a, players, settle } = phone();
  a.goTo(30);
  expect(a.now()).toMatchObject({ status: 'paused', at: 30 });
  a.toggle();
  await settle();
  players[0]?.reach(2); // what it still tells from before the seek
  expect(a.now()).toMatchObject({ status: 'playing', at: 30 });
  a.drag(50);
  players[0]?.reach(31);
  expect(a.now()).toMatchObject({ at: 30, drag: 50 });
  a.drag(null);
  a.toggle();
  // 59.8 of 60 seconds counts as the end, so the next toggle starts from 0. It does so on the same
  // player: the list has one entry.
  a.goTo(LENGTH - 0.2);
  a.toggle();
  await settle();
  expect(players.map(({ position, playing }) => [position, playing])).toEqual([[0, true]]);
});

it('gives up on a note that can’t be loaded, or not in time', async () => {
  const { a, players, settle } = phone();
  a.toggle();
  await settle();
  players[0]?.fail();
  expect(a.now().status).toBe('idle');
  a.toggle();
  await settle();
  // `settle` moves the time by 0 ms, so the 15,000 ms for loading run out with the one that
  // follows these.
  await vi.advanceTimersByTimeAsync(14_999);
  expect(a.now().status).toBe('playing');
  await vi.advanceTimersByTimeAsync(1);
  expect(a.now().status).toBe('idle');
  a.toggle();
  // The audio mode is refused before a player is made, which is why only two are listed below.
  await settle(true); // nor does the phone play at all
  expect(a.now().status).toBe('idle');
  expect(players.map(({ isOpen }) => isOpen)).toEqual([false, false]);
});

it('plays at the chosen speed, also when that changes', async () => {
  const { a, players, speed, settle } = phone();
  speed.set(1.5);
  a.toggle();
  await settle();
  expect(players[0]?.rate).toBe(1.5);
  speed.set(2);
  expect(players[0]?.rate).toBe(2);
});

it('remembers the speed, and lets no late reading undo a choice', async () => {
  const stored = new Map([['velmora.speed.voice', '1.5']]);
  const read = vi.fn<() => Promise<string | null>>(async () => stored.get('velmora.speed.voice') ?? null);
  const write = async (key: string, text: string) => void stored.set(key, text);
  const speed = createSpeed('voice', { read, write });
  speed.subscribe(() => {});
  await vi.advanceTimersByTimeAsync(0);
  expect(speed.get()).toBe(1.5);
  const next = createSpeed('voice', { read, write });
  next.subscribe(() => {});
  // The reading has begun with 1.5 but not yet arrived. This marks the speed as chosen, so the 1.5
  // is dropped when it comes.
  next.set(2);
  await vi.advanceTimersByTimeAsync(0);
  expect(next.get()).toBe(2);
  expect(stored.get('velmora.speed.voice')).toBe('2');
});
