import { fieldsIn } from '@/backend/models/fields';
import { isRate, LONGEST_MESSAGE, secondsOf } from '../rules/pages';
import type { PlayerEvents, PlayerState } from './player';

/** By YouTube's own codes. Its 0 is the end. */
const STATES = new Map<unknown, PlayerState>([
  [-1, 'unstarted'],
  [1, 'playing'],
  [2, 'paused'],
  [3, 'loading'],
  [5, 'unstarted'],
]);
/** The owner of the video, or the video's age limit, lets it play on YouTube alone. */
const ONLY_THERE = [101, 150, 152, 153];

/** Passes on what the page with YouTube's player posts. Anything else is nothing. */
export function hearVideo(text: string, events: PlayerEvents): void {
  const { t, ...fields } = text.length <= LONGEST_MESSAGE ? fieldsIn(text) : {};
  const [at, duration] = [secondsOf(fields.at), secondsOf(fields.d) || null];
  if (t === 'ready') events.onReady(duration);
  else if (t === 'time' && at !== null) events.onTime(at, duration, isRate(fields.r) ? fields.r : undefined);
  else if (t === 'state' && fields.s === 0) events.onEnd();
  else if (t === 'state' && at !== null) {
    const state = STATES.get(fields.s);
    if (state) events.onState(state, at);
  } else if (t === 'error' && fields.code === 'unreached') {
    events.onError("YouTube didn't answer. Check your connection.");
  } else if (t === 'error') {
    events.onError(
      ONLY_THERE.includes(Number(fields.code))
        ? 'This video can only be played on YouTube. Try another link.'
        : "YouTube couldn't play this video. Try another link.",
    );
  }
}
