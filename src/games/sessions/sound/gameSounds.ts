import { attempt, report, reported } from '@/backend/client/report';
import type { Audio, AudioPlayer } from '@/platform/sound/audio.types';
import type { Foreground } from '@/platform/background/foreground.types';
import { createStore } from '@/store';
import type { GameSoundName } from '../model/gameSound';

const STORED = 'velmora.gameSound';
const MUSIC_VOLUME = 0.32;
/** While somebody's microphone is open. */
const QUIET_VOLUME = 0.07;
/** How many players go when the phone has no room for another one. */
const MAKE_ROOM = 2;

type Calls = Pick<Audio, 'createAudioPlayer' | 'setAudioMode'> & {
  files: Readonly<Record<GameSoundName, string | number>>;
  music: string | number;
  /** The switch for all sounds of the app. */
  soundsOn: () => boolean;
  read: (key: string) => Promise<string | null>;
  write: (key: string, value: string) => Promise<void>;
  foreground: Foreground;
};

/** The sounds of all games, and the music behind them. No failure of a sound reaches its caller. */
export function createGameSounds(calls: Calls) {
  /** The user's switch for the sounds of games, without that for all sounds. */
  const isWanted = createStore(true);
  let isKnown = false;
  let hasMode = false;
  /** The one that was used last stands last. */
  const players = new Map<GameSoundName, AudioPlayer>();
  let music: AudioPlayer | null = null;
  let screens = 0;
  let talking = 0;

  const isOn = () => isWanted.get() && calls.soundsOn();

  function make(source: string | number): AudioPlayer {
    if (!hasMode) {
      hasMode = true; // before the first sound, or the music of other apps would stop for it
      calls.setAudioMode('playback').catch(reported('gameSound.load'));
    }
    try {
      return calls.createAudioPlayer(source);
    } catch {
      for (const [name, player] of [...players].slice(0, MAKE_ROOM)) {
        players.delete(name);
        player.release();
      }
      return calls.createAudioPlayer(source);
    }
  }

  function playerOf(name: GameSoundName): AudioPlayer {
    const player = players.get(name) ?? make(calls.files[name]);
    players.delete(name);
    players.set(name, player);
    return player;
  }

  function syncMusic() {
    attempt('gameSound.music', () => {
      if (screens === 0 || !isOn() || !calls.foreground.isInFront()) return music?.pause();
      if (!music) {
        music = make(calls.music);
        music.setLooping(true);
      }
      music.setVolume(talking > 0 ? QUIET_VOLUME : MUSIC_VOLUME);
      music.play();
    });
  }

  function set(on: boolean, save = true) {
    isKnown = true;
    isWanted.set(on);
    if (save) calls.write(STORED, on ? '1' : '0').catch(reported('gameSound.save'));
    syncMusic();
  }

  const preload = () => {
    for (const name of Object.keys(calls.files) as GameSoundName[]) {
      if (!players.has(name)) attempt('gameSound.load', () => playerOf(name));
    }
  };

  return {
    isWanted,
    isOn,
    set,
    preload,
    /** Takes the choice from the last time, once. Until then games have sounds. */
    async load(): Promise<void> {
      if (isKnown) return;
      try {
        const stored = await calls.read(STORED);
        if (!isKnown && (stored === '0' || stored === '1')) set(stored === '1', false);
        isKnown = true;
      } catch (error) {
        report(error, 'gameSound.load');
      }
    },
    play(name: GameSoundName, volume = 1) {
      if (!isOn()) return;
      let player: AudioPlayer | undefined;
      attempt('gameSound.load', () => (player = playerOf(name)));
      attempt('gameSound.play', () => {
        player?.setVolume(volume);
        player?.seek(0).catch(() => {}); // it is there already, or hasn't loaded
        player?.play();
      });
    },
    quiet(on: boolean) {
      talking = Math.max(0, talking + (on ? 1 : -1));
      syncMusic();
    },
    goOn: syncMusic,
    /** A game screen is in front, until the returned function is called. */
    enter(): () => void {
      screens++;
      preload();
      syncMusic();
      const unfollow = calls.foreground.onFrontChange(syncMusic);
      return () => {
        screens--;
        unfollow();
        syncMusic();
      };
    },
  };
}
