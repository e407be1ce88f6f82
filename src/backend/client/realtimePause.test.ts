/*
 * Checks when realtime disconnects behind the app and how it comes back, on fake timers. `phone`
 * builds a pause whose effects and resume calls all land in one list, so the tests can compare
 * their order as well.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createRealtimePause, GRACE_MS } from './realtimePause';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** A phone in a hand or a pocket, and what happened to realtime there. */
function phone() {
  const happened: string[] = [];
  let inFront = true;
  const pause = createRealtimePause({
    disconnect: () => happened.push('disconnect'),
    reconnect: () => happened.push('reconnect'),
    inFront: () => inFront,
  });
  // Records whether a resume follows a real disconnect, which the callback learns from its
  // argument.
  pause.onResume((wasDisconnected) => happened.push(wasDisconnected ? 'resume after a pause' : 'resume'));
  return {
    happened,
    pause,
    leave() {
      // Changed before the pause is told, since it may ask `inFront` while it handles the call.
      inFront = false;
      pause.background();
    },
    comeBack() {
      inFront = true;
      pause.front();
    },
  };
}

it('disconnects after the grace time, and reconnects in front', () => {
  const { happened, pause, leave, comeBack } = phone();
  leave();
  vi.advanceTimersByTime(GRACE_MS - 1);
  leave(); // again: the time starts anew
  // Nearly twice the grace time has passed since the first `leave`, but 1 ms is missing since the
  // second.
  vi.advanceTimersByTime(GRACE_MS - 1);
  expect(happened).toEqual([]);
  vi.advanceTimersByTime(1);
  expect(happened).toEqual(['disconnect']);
  expect(pause.paused()).toBe(true);
  comeBack();
  expect(happened).toEqual(['disconnect', 'reconnect', 'resume after a pause']);
  expect(pause.paused()).toBe(false);
});

it('resumes after a short absence too, without having disconnected', () => {
  const { happened, leave, comeBack } = phone();
  leave();
  vi.advanceTimersByTime(GRACE_MS - 1);
  comeBack();
  // Runs past the moment when the old timer would have fired, to show that coming back has
  // cancelled it.
  vi.advanceTimersByTime(GRACE_MS);
  // `reconnect` is called although nothing was disconnected, so it has to bear being called on a
  // live connection.
  expect(happened).toEqual(['reconnect', 'resume']);
});

it('stays connected while anybody holds it, and gives the grace time after the last', () => {
  const { happened, pause, leave } = phone();
  const releaseCall = pause.hold();
  const releaseOther = pause.hold();
  leave();
  // The grace time passes twice over while held. It starts to count only when the last hold goes,
  // as the phone is still away.
  vi.advanceTimersByTime(GRACE_MS * 2);
  releaseCall();
  releaseCall(); // a second release takes nobody else's hold
  vi.advanceTimersByTime(GRACE_MS * 2);
  expect(happened).toEqual([]);
  releaseOther();
  vi.advanceTimersByTime(GRACE_MS - 1);
  expect(happened).toEqual([]);
  vi.advanceTimersByTime(1);
  expect(happened).toEqual(['disconnect']);
});

it('wakes for a call that comes during the pause', () => {
  const { happened, pause, leave } = phone();
  leave();
  vi.advanceTimersByTime(GRACE_MS);
  const release = pause.hold();
  // The hold reconnects although the app is not in front, and releasing it starts a new grace
  // time.
  expect(happened).toEqual(['disconnect', 'reconnect', 'resume after a pause']);
  release();
  vi.advanceTimersByTime(GRACE_MS);
  expect(happened.at(-1)).toBe('disconnect');
});

it('tells a callback once, however often it was added, until it is removed', () => {
  const { pause, comeBack } = phone();
  const callback = vi.fn<(wasDisconnected: boolean) => void>();
  pause.onResume(callback);
  const remove = pause.onResume(callback);
  comeBack();
  remove();
  comeBack();
  // Added twice but called once for the first return, and one removal is enough to keep it out of
  // the second.
  expect(callback).toHaveBeenCalledOnce();
});
