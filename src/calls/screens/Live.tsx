import { useEffect, useState } from 'react';
import { useStore } from '@/store';
import { useCalls } from '../CallContext';
import { LiveCall } from './LiveCall';
import { LiveGroup } from './LiveGroup';
import { NoCallYet } from './NoCallYet';
import { useExitToRoom } from './useExitToRoom';
import { useOwnScreen } from './useOwnScreen';

/** The running call, whichever it is. */
export function Live() {
  const calls = useCalls();
  const target = useStore(calls.target);
  const mode = useMode();
  const isLive = mode !== null && target !== null;
  const hasLeft = useLeaveAfter(isLive);
  if (!isLive) return <NoCallYet stays={hasLeft} />;
  return mode === 'group' ? <LiveGroup /> : <LiveCall />;
}

/** The running call of a circle. One between two doesn't count. */
export function Group() {
  const isLive = useMode() === 'group';
  const hasLeft = useLeaveAfter(isLive);
  return isLive ? <LiveGroup /> : <NoCallYet stays={hasLeft} />;
}

/** Leads to the room of the last call. */
export function EndedExit() {
  const { lastTarget } = useCalls();
  const exit = useExitToRoom();
  const [roomId] = useState(() => lastTarget.get()?.id);
  // once, when it shows first
  useEffect(() => exit(roomId), [roomId]);
  return <NoCallYet stays />;
}

/** Changes far less often than the call, which does so with each second. */
function useMode() {
  const { subscribe, get } = useCalls().state;
  return useStore({ subscribe, get: () => get()?.mode ?? null });
}

/** Leads to the call's room once the call that was shown has ended. Answers whether it has. */
function useLeaveAfter(isLive: boolean): boolean {
  const { lastTarget, target } = useCalls();
  const exit = useExitToRoom();
  const { leave } = useOwnScreen();
  const [roomId, setRoomId] = useState<string | null>(null);
  const [wasLive, setWasLive] = useState(false);
  const [hasLeft, setHasLeft] = useState(false);
  if (isLive && !wasLive) {
    setWasLive(true);
    setRoomId(target.get()?.id ?? null);
  }
  if (!isLive && wasLive) {
    setWasLive(false);
    setHasLeft(true);
  }
  useEffect(() => {
    if (hasLeft && !isLive) leave(() => exit(lastTarget.get()?.id ?? roomId));
    // once for each call that ends
  }, [hasLeft, isLive]);
  return hasLeft;
}
