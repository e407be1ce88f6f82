/*
 * Ties one voice control to a game screen. `begin` makes the control for a scope, game and user;
 * the hook follows its store and turns changes of focus, foreground and phone calls into joins and
 * stops. While the voice is off and the screen is in view, it listens for who is in there. The
 * game's sound is turned down only while the user's microphone is open.
 */
import { useContext, useEffect, useRef, useState, useSyncExternalStore } from 'react';
import { haptic } from '@/backend/push/sounds';
import type { GameScope } from '@/backend/models/game';
import { CallContext, type Calls } from '@/calls/CallContext';
import { useFocused } from '@/design/motion/useAwake';
import { isInFront, onFrontChange } from '@/platform/background/foreground';
import { askMic, openAppSettings, readGrants } from '@/platform/device/permissionGrants';
import { createStore, useStore } from '@/store';
import { type GameVoiceState, micOpen } from '../model/gameVoice';
import { goOnWithMusic, quietForVoice } from '../sound/gameSound';
import { visitGameVoice, voiceHeard } from './appVoice';
import { isCallOn, useCallOn } from './callOn';
import { createVoiceControl, VOICE_OFF } from './voiceControl';

/** How long the app may need to come back from the system's question about the microphone. */
const BACK_WITHIN_MS = 2_000;

/**
 * Gives true at once if the app is in front, or as soon as it returns, and false after 2 seconds.
 * Whichever comes first cancels the other.
 */
function backInFront(): Promise<boolean> {
  if (isInFront()) return Promise.resolve(true);
  return new Promise((resolve) => {
    const settle = (isBack: boolean) => {
      clearTimeout(patience);
      release();
      resolve(isBack);
    };
    const patience = setTimeout(() => settle(false), BACK_WITHIN_MS);
    const release = onFrontChange((inFront) => inFront && settle(true));
  });
}

type Who = { scope: GameScope; gameId: string | null; userId: string | null };

function begin({ scope, gameId, userId }: Who, calls: Calls | null) {
  if (!gameId || !userId) return null;
  // A store rather than a plain value, because `isHere` reads it after a wait, when the focus may
  // have changed.
  const isFocused = createStore(true);
  const control = createVoiceControl(userId, {
    visit: () => visitGameVoice(scope, gameId, userId),
    readMic: async () => (await readGrants()).mic,
    askMic,
    isCalling: () => isCallOn(calls),
    // Waits for the app first and reads the focus afterwards, so leaving the screen during the
    // wait counts.
    isHere: async () => (await backInFront()) && isFocused.get(),
    heard: () => voiceHeard(scope, gameId),
    onLock: () => haptic('soft'),
  });
  return { ...control, isFocused };
}

/**
 * Stands in when there is no control, so that the store hook still runs on every render.
 */
const OFF = createStore(VOICE_OFF);

/**
 * Push-to-talk voice for a game screen. It ends when the screen or the app is left, and for a call. `auto` joins once,
 * when the screen comes to the front for the first time.
 */
export function useGameVoice(
  scope: GameScope,
  gameId: string | null,
  userId: string | null,
  auto = false,
): GameVoiceState {
  const calls = useContext(CallContext); // none where nobody can call
  const key = `${scope} ${gameId} ${userId}`;
  const [held, setHeld] = useState(() => ({ key, control: begin({ scope, gameId, userId }, calls) }));
  // Setting state while rendering makes React render again before any effect runs. The old control
  // is stopped by the cleanup of the focus effect below.
  if (held.key !== key) setHeld({ key, control: begin({ scope, gameId, userId }, calls) });
  const { control } = held;
  const view = useStore(control?.state ?? OFF);
  const isFocused = useFocused();
  const isFront = useSyncExternalStore(onFrontChange, isInFront);
  const isCalling = useCallOn(calls);
  // Belongs to the screen and not to the control, so a change of game doesn't join by itself a
  // second time.
  const hasJoined = useRef(false);

  useEffect(() => {
    if (!control || !isFocused) return;
    control.isFocused.set(true);
    if (auto && !hasJoined.current) {
      hasJoined.current = true;
      void control.join();
    }
    return () => {
      // Set before the stop, so that a join still waiting for permission finds the screen gone.
      control.isFocused.set(false);
      control.stop();
    };
  }, [control, isFocused, auto]);
  useEffect(() => {
    // The system's question about the microphone can itself take the app from the front. While
    // asking, `isHere` decides instead.
    if (!isFront && control && control.state.get().status !== 'asking') control.stop();
  }, [control, isFront]);
  useEffect(() => {
    // `stop` with a reason shows its line even when the voice is off, so a call must not reach it
    // then.
    if (isCalling && control && control.state.get().status !== 'off') control.stop('call');
  }, [control, isCalling]);

  const isOff = view.status === 'off';
  useEffect(() => {
    // The returned function ends the polling as soon as one of the conditions no longer holds.
    if (control && isOff && isFocused && isFront) return control.listen();
  }, [control, isOff, isFocused, isFront]);

  const isLive = view.status === 'live';
  useEffect(() => {
    if (isLive) goOnWithMusic(); // a phone has paused it for the voice
  }, [isLive]);

  const isTalking = isLive && micOpen(view.mic);
  useEffect(() => {
    if (!isTalking) return;
    quietForVoice(true);
    // Also runs when the screen goes away while talking, so the sound doesn't stay turned down.
    return () => quietForVoice(false);
  }, [isTalking]);

  return {
    ...view,
    join: () => void control?.join(),
    leave: () => control?.stop(),
    gesture: (event) => control?.gesture(event),
    openSettings: openAppSettings,
  };
}
