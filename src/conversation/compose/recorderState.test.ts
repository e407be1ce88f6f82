/*
 * Checks the recorder step by step in a table: the state before, the action, the state after and
 * the effect. States are written as gesture/mic, such as holding/starting, and state takes them
 * apart.
 */
import { expect, it } from 'vitest';
import { type RecorderAction, type RecorderEffect, recorder, type RecorderState } from './recorderState';

/**
 * The cast is needed because split gives plain strings, so the compiler won't catch a mistyped
 * state.
 */
const state = (text: string): RecorderState => {
  const [gesture, mic] = text.split('/');
  return { gesture, mic } as RecorderState;
};
const started = (ok: boolean): RecorderAction => ({ type: 'started', ok });
const release = (send: boolean, short: boolean): RecorderAction => ({ type: 'release', send, short });

// An ending during the start leaves idle/off, so a late yes finds nobody waiting and is discarded,
// while a late no needs nothing. A release that sends becomes tooShort if it was short or the
// microphone wasn't on yet; one that doesn't send is discarded, short or not.
it.each<[string, RecorderAction, string, RecorderEffect]>([
  ['idle/off', { type: 'press' }, 'holding/starting', 'start'],
  ['holding/on', { type: 'press' }, 'holding/on', null],
  ['idle/off', { type: 'pressLocked' }, 'locked/starting', 'start'],
  ['locked/on', { type: 'pressLocked' }, 'locked/on', null],
  ['holding/starting', { type: 'lock' }, 'locked/starting', null],
  ['holding/on', { type: 'lock' }, 'locked/on', null],
  ['idle/off', { type: 'lock' }, 'idle/off', null],
  ['locked/on', { type: 'lock' }, 'locked/on', null],
  ['locked/starting', started(true), 'locked/on', null],
  ['holding/starting', started(false), 'idle/off', 'noMic'],
  ['idle/off', started(true), 'idle/off', 'discard'],
  ['holding/on', started(true), 'holding/on', 'discard'],
  ['idle/off', started(false), 'idle/off', null],
  ['holding/starting', { type: 'startFailed' }, 'idle/off', 'micFailed'],
  ['idle/off', { type: 'startFailed' }, 'idle/off', null],
  ['idle/off', release(true, false), 'idle/off', null],
  ['holding/starting', release(true, false), 'idle/off', 'tooShort'],
  ['holding/starting', release(false, false), 'idle/off', 'discard'],
  ['holding/on', release(true, true), 'idle/off', 'tooShort'],
  ['locked/on', release(true, false), 'idle/off', 'send'],
  ['locked/on', release(false, true), 'idle/off', 'discard'],
])('%s after %o is %s', (from, action, to, effect) => {
  expect(recorder(state(from), action)).toEqual([state(to), effect]);
});
