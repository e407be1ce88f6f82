import { report } from '@/backend/client/report';
import { createStore } from '@/store';
import { clampTime } from '../playback';
import type { Playing, VoicePlayer } from './voicePlayer';

/** A play this close to the end starts from the beginning, in seconds. */
const NEAR_END = 0.3;
/** For this long after a seek the player may still tell of the place where it was. */
const SETTLING_MS = 800;
const FAR_OFF = 1;

/** Places and lengths are in seconds. */
type PlayedNoteState = {
  status: 'idle' | 'playing' | 'paused';
  at: number;
  /** As the player says, 0 until it does. */
  length: number;
  /** Where a finger holds the track. */
  drag: number | null;
};

/** Where one voice note stands, whether or not it has the player. */
export function createPlayedNote(player: VoicePlayer) {
  const state = createStore<PlayedNoteState>({ status: 'idle', at: 0, length: 0, drag: null });
  let sought = { to: 0, when: -Infinity };

  const show = (fields: Partial<PlayedNoteState>) => state.set({ ...state.get(), ...fields });

  function seekTo(to: number) {
    sought = { to, when: Date.now() };
  }

  const playing: Playing = {
    onTime(seconds, length) {
      const isOld = Date.now() - sought.when < SETTLING_MS && Math.abs(seconds - sought.to) > FAR_OFF;
      const { at, drag, length: known } = state.get();
      show({ at: drag !== null || isOld ? at : seconds, length: length || known });
    },
    onPlaying: (isPlaying) => show({ status: isPlaying ? 'playing' : 'paused' }),
    onInterrupted(seconds) {
      const at = seconds || state.get().at;
      show({ at, status: at > 0 ? 'paused' : 'idle' });
    },
    onEnd: () => show({ at: 0, status: 'idle' }),
  };

  return {
    state,

    /** Plays or pauses. The length is the best that is known. */
    async toggle(uri: string, length: number): Promise<void> {
      const { status, at } = state.get();
      if (status === 'playing') {
        const reached = player.pause(playing);
        return show({ status: 'paused', at: reached || at });
      }
      const from = length > 0 && at >= length - NEAR_END ? 0 : at;
      const begun = player.play(playing, uri, from); // which may first take the player from this note's old address
      show({ status: 'playing', at: from });
      if (from > 0) seekTo(from);
      try {
        await begun;
      } catch (error) {
        report(error, 'voice.play');
        show({ status: 'idle' });
      }
    },

    goTo(seconds: number, length: number) {
      const at = clampTime(seconds, length);
      const { status } = state.get();
      if (status === 'idle') return show({ at, status: at > 0 ? 'paused' : 'idle' });
      show({ at });
      seekTo(at);
      player.seek(playing, at);
    },

    drag: (to: number | null) => show({ drag: to }),
    stop: () => player.stop(playing),
  };
}

export type PlayedNote = ReturnType<typeof createPlayedNote>;
