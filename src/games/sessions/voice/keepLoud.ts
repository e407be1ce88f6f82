import { reported } from '@/backend/client/report';
import type { CallAudio } from '@/platform/sound/callAudio.types';

/** When the sound is moved to the loudspeaker again: other apps and plugs take it away. */
const AGAIN_MS = [600, 1_800] as const;
const EVERY_MS = 2_000;
const PAUSE_MS = 1_000;

export type LoudAudio = Pick<CallAudio, 'start' | 'stop' | 'onRoutes' | 'choose' | 'forceSpeaker'>;

/** Takes the phone's sound for a talk, and keeps it on the loudspeaker until it is stopped. */
export function keepLoud(audio: LoudAudio) {
  let loudAt = 0;

  function loud() {
    loudAt = Date.now();
    const failed = reported('gameVoice.loud');
    try {
      audio.forceSpeaker(true);
      audio.choose('speaker').catch(failed);
    } catch (error) {
      failed(error);
    }
  }

  audio.start('audio');
  const unfollow = audio.onRoutes(({ selected }) => {
    if (selected !== 'speaker' && Date.now() - loudAt > PAUSE_MS) loud();
  });
  loud();
  const soon = AGAIN_MS.map((ms) => setTimeout(loud, ms));
  const beat = setInterval(loud, EVERY_MS);
  return {
    /** Moves it there at once. */
    loud,
    stop() {
      soon.forEach(clearTimeout);
      clearInterval(beat);
      unfollow();
      audio.stop();
    },
  };
}
