/*
 * Connects the update loop to the running app: the network, the foreground, calls, restart holds
 * and the current screen. The loop asks through functions, so it gets the values of that moment
 * and not those of the render that started it.
 */
import { usePathname } from 'expo-router';
import { useEffect, useState } from 'react';
import { useCalls } from '@/calls/CallContext';
import { isInFront, onFrontChange } from '@/platform/background/foreground';
import { network } from '@/platform/device/network';
import { updates } from '@/platform/background/updates';
import { isRestartHeld } from '@/restartHold';
import { createStore } from '@/store';
import { followUpdates } from './followUpdates';
import { restartApp } from './restartApp';
import { callInTheWay, survivesRestart } from './updatePolicy';

/** Runs `followUpdates` with what the app is doing. Draws nothing. */
export function UpdateKeeper() {
  const { state, incoming, answering } = useCalls();
  const current = usePathname();
  // Keeps the path in a store so that a change of screen does not start `followUpdates` anew. That
  // would reset its clock, and the ten minutes before a check would begin again.
  const [path] = useState(() => createStore(current));
  useEffect(() => path.set(current), [path, current]);
  useEffect(() => {
    const isCalling = () => callInTheWay(state.get(), incoming.get() !== null, answering.get() !== null);
    return followUpdates({
      updates,
      isConnected: network.isConnected,
      isInFront,
      onFrontChange,
      // A screen can be busy without a call: `/new/name` would lose its form in a restart.
      isBusy: () => isCalling() || isRestartHeld() || !survivesRestart(path.get()),
      restart: () => restartApp(path.get()),
    });
  }, [state, incoming, answering, path]);
  return null;
}
