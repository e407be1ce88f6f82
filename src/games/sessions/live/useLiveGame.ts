import { useEffect, useEffectEvent, useState } from 'react';
import { useAwake, useFocused } from '@/design/motion/useAwake';
import { useStore } from '@/store';
import { createLiveGame, type LiveCalls } from './liveState';

/** The game of a screen. It is read whenever the screen comes to the front, and `go` leads to the one that follows. */
export function useLiveGame<Game extends { id: string; updatedAt: number }>(
  gameId: string,
  calls: LiveCalls<Game>,
  go: (nextId: string) => void,
) {
  const [live] = useState(() => createLiveGame(gameId, calls));
  const [goingTo, setGoingTo] = useState<string | null>(null);
  useEffect(() => live.start(setGoingTo), [live]);
  const goNow = useEffectEvent(go);
  // A call or a chat over the game stays; the next game waits for the return.
  const isFocused = useFocused();
  useEffect(() => {
    if (goingTo && isFocused) goNow(goingTo);
  }, [goingTo, isFocused]);
  const isAwake = useAwake();
  useEffect(() => {
    if (isAwake) void live.read();
  }, [live, isAwake]);
  return { ...live, ...useStore(live.state) };
}
