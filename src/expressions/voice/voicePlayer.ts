import { report, reported } from '@/backend/client/report';
import { createAudioPlayer, setAudioMode } from '@/platform/sound/audio';
import type { Audio, AudioPlayer } from '@/platform/sound/audio.types';
import { keepAwake } from '@/platform/screen/keepAwake';
import type { KeepAwake } from '@/platform/screen/keepAwake.types';
import type { Store } from '@/store';
import type { Speed } from '../playback';
import { speeds } from './useSpeed';

const REPORT_MS = 200;
/** A note whose address has run out may never say that it can't be loaded. */
const LOADING_MS = 15_000;
/** A player this close to a place, in seconds, needs no seek. */
const CLOSE = 0.25;

/** Whoever has the player, and what it hears there. */
export type Playing = {
  /** Where it is and how long it is, in seconds; the length is 0 until it is known. */
  onTime(seconds: number, length: number): void;
  /** The phone has paused it, as for a phone call, or goes on with it. */
  onPlaying(isPlaying: boolean): void;
  /** It has lost the player before the end. `seconds` is how far it came, 0 when that isn't known. */
  onInterrupted(seconds: number): void;
  /** It has come to its end, or can't be played. */
  onEnd(): void;
};

type Calls = Pick<Audio, 'createAudioPlayer' | 'setAudioMode'> & {
  speed: Pick<Store<Speed>, 'get' | 'subscribe'>;
  keepAwake: KeepAwake;
};

type Held = {
  by: Playing;
  uri: string;
  /** Where it will start. */
  from: number;
  isPaused: boolean;
  /** None while the phone gets ready for sound. */
  player: AudioPlayer | null;
  release(): void;
};

/** The one player of all voice notes: whoever plays takes it from the note that had it. */
export function createVoicePlayer({ createAudioPlayer, setAudioMode, speed, keepAwake }: Calls) {
  let held: Held | null = null;
  let letSleep: (() => void) | null = null;

  /** A phone whose display goes dark stops what the app plays. */
  function stayAwake(isPlaying: boolean) {
    if (isPlaying) letSleep ??= keepAwake();
    else {
      letSleep?.();
      letSleep = null;
    }
  }

  function letGo() {
    stayAwake(false);
    held?.release();
    held = null;
  }

  /** Takes the player from whichever note has it. */
  function interrupt() {
    const note = held?.by;
    const reached = held?.player?.position ?? 0;
    letGo();
    note?.onInterrupted(reached);
  }

  function end(mine: Held) {
    if (mine !== held) return;
    letGo();
    mine.by.onEnd();
  }

  function fail(mine: Held, cause: unknown) {
    report(new Error('A voice note could not be played', { cause }), 'voice.play');
    end(mine);
  }

  function load(mine: Held): AudioPlayer {
    const player = createAudioPlayer(mine.uri, { reportEveryMs: REPORT_MS });
    const adjust = () => {
      try {
        player.setRate(speed.get());
      } catch (error) {
        report(error, 'voice.rate');
      }
    };
    const unfollow = speed.subscribe(adjust);
    const patience = setTimeout(() => player.status === 'loading' && fail(mine, 'It never loaded'), LOADING_MS);
    mine.player = player;
    mine.release = () => {
      unfollow();
      clearTimeout(patience);
      player.release();
    };
    adjust();
    player.listen({
      onTime: (seconds) => mine.by.onTime(seconds, player.duration),
      onPlaying(isPlaying) {
        stayAwake(isPlaying);
        if (!mine.isPaused) mine.by.onPlaying(isPlaying);
        else if (isPlaying) player.pause(); // after a phone call it would go on with a note that the user has paused
      },
      onEnd: () => end(mine),
      onStatus: (status, error) => status === 'failed' && fail(mine, error),
    });
    return player;
  }

  async function begin(mine: Held, player: AudioPlayer) {
    mine.isPaused = false;
    if (Math.abs(player.position - mine.from) > CLOSE) await player.seek(mine.from).catch(reported('voice.seek'));
    if (mine === held && !mine.isPaused) player.play();
  }

  return {
    /**
     * Plays a note from a place on. Fails when the phone can't play at all; a note that it can't read ends. While it gets
     * ready, another play or a pause or stop of this note overtakes it.
     */
    async play(by: Playing, uri: string, from: number): Promise<void> {
      if (held?.player && held.by === by && held.uri === uri) {
        held.from = from;
        return begin(held, held.player);
      }
      interrupt();
      const mine: Held = { by, uri, from, isPaused: false, player: null, release: () => {} };
      held = mine;
      try {
        await setAudioMode('playback');
        if (mine === held) await begin(mine, load(mine));
      } catch (error) {
        if (mine !== held) return;
        letGo();
        throw error;
      }
    },

    /** Answers how far the note came, 0 when that isn't known. */
    pause(by: Playing): number {
      if (held?.by !== by) return 0;
      if (!held.player) {
        interrupt();
        return 0;
      }
      held.isPaused = true;
      held.player.pause();
      return held.player.position;
    },

    seek(by: Playing, seconds: number) {
      if (held?.by !== by) return;
      held.from = seconds;
      held.player?.seek(seconds).catch(reported('voice.seek'));
    },

    stop(by: Playing) {
      if (held?.by === by) interrupt();
    },

    interrupt,
  };
}

export type VoicePlayer = ReturnType<typeof createVoicePlayer>;

export const voicePlayer = createVoicePlayer({ createAudioPlayer, setAudioMode, keepAwake, speed: speeds.voice });
