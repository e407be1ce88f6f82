import { onFrontChange } from '@/platform/background/foreground';
import { createStore } from '@/store';
import type { VoiceHandle } from './composerProps';
import { REC_IDLE, type RecorderAction, type RecorderEffect, recorder } from './recorderState';

/** How far a finger slides to cancel, to the left, and to lock, upwards, in dp. */
const CANCEL_AT = 110;
const LOCK_AT = 80;

/** What is let go sooner was a tap. */
const SHORT_MS = 700;

const COUNT_EVERY_MS = 250;

const AT_REST = { dx: 0, dy: 0 };

/** A voice note that is recorded while a finger holds the microphone, or goes on without it once locked. */
export function createRecording() {
  let voice: VoiceHandle | undefined;
  let state = REC_IDLE;
  let startedAt = 0;
  let starts = 0;
  let counting: ReturnType<typeof setInterval> | undefined;
  let unfollow = () => {};
  let clearing: ReturnType<typeof setTimeout> | undefined;
  const gesture = createStore(state.gesture);
  const seconds = createStore(0);
  /** How far the finger has taken the microphone along, to the left and up, in dp. Neither is above 0. */
  const offset = createStore(AT_REST);
  const notice = createStore<string | null>(null);

  function say(text: string | null, forMs?: number) {
    clearTimeout(clearing);
    notice.set(text);
    if (forMs) clearing = setTimeout(() => notice.set(null), forMs);
  }

  function start() {
    const mine = ++starts;
    const answer = (action: RecorderAction) => mine === starts && dispatch(action); // a later press has its own answer
    startedAt = Date.now();
    seconds.set(0);
    counting = setInterval(() => seconds.set(Math.floor((Date.now() - startedAt) / 1000)), COUNT_EVERY_MS);
    // A phone records nothing behind other apps.
    let leftAt: number | null = null;
    unfollow = onFrontChange((inFront) => {
      if (inFront && leftAt !== null) startedAt += Date.now() - leftAt;
      leftAt = inFront ? null : Date.now();
    });
    say(null);
    voice?.start().then(
      (ok) => answer({ type: 'started', ok }),
      () => answer({ type: 'startFailed' }),
    );
  }

  const effects: Record<NonNullable<RecorderEffect>, () => void> = {
    start,
    send: () => voice?.finish(true),
    discard: () => voice?.finish(false),
    tooShort() {
      voice?.finish(false);
      say('Hold the mic button to record', 2500);
    },
    noMic: () => say('Allow microphone access to send voice notes.'),
    micFailed: () => say("The microphone didn't start. Nothing was recorded. Try again.", 4000),
  };

  function dispatch(action: RecorderAction) {
    const [next, effect] = recorder(state, action);
    state = next;
    if (next.gesture !== 'holding') offset.set(AT_REST);
    if (next.gesture === 'idle') {
      clearInterval(counting);
      unfollow();
    }
    gesture.set(next.gesture);
    if (effect) effects[effect]();
  }

  const release = (send: boolean) => dispatch({ type: 'release', send, short: Date.now() - startedAt < SHORT_MS });

  return {
    gesture,
    seconds,
    offset,
    notice,
    /** Says what records from now on. */
    through: (next: VoiceHandle | undefined) => void (voice = next),
    press: () => dispatch({ type: 'press' }),
    pressLocked: () => dispatch({ type: 'pressLocked' }),
    /** Takes how far the finger is from where it came down, to the right and down, in dp. */
    slide(dx: number, dy: number) {
      if (state.gesture !== 'holding') return;
      offset.set({ dx: Math.min(0, dx), dy: Math.min(0, dy) });
      if (dx < -CANCEL_AT) release(false);
      else if (dy < -LOCK_AT) dispatch({ type: 'lock' });
    },
    /** The finger has gone. */
    lift: () => state.gesture === 'holding' && release(true),
    send: () => release(true),
    cancel: () => release(false),
    /** Nobody reads the notice any more. */
    stop: () => clearTimeout(clearing),
  };
}

export type Recording = ReturnType<typeof createRecording>;
