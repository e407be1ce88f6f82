import { createContext, useContext, useEffect, useRef } from 'react';
import type { View } from 'react-native';
import { screenReader } from '@/platform/keys/screenReader';
import { type Store, useStore } from '@/store';
import { watchWords, type WatchWords } from '../rules/words';
import type { WatchItem } from '../watch';
import type { WatchRoom } from '../room/watchRoom';

export type Watching = {
  room: WatchRoom;
  roomId: string;
  me: string;
  myName: string;
  /** The circle's name; null in a room for two. */
  circle: string | null;
  /** The user has just pressed play or pause, whose button gives way to the other one. */
  pressed: Store<boolean>;
};

export const WatchContext = createContext<Watching | null>(null);

export function useWatching(): Watching {
  const watching = useContext(WatchContext);
  if (!watching) throw new Error('useWatching outside WatchRoom');
  return watching;
}

export function useWatchWords(): WatchWords {
  const { room, circle } = useWatching();
  return watchWords(circle, useStore(room.partner));
}

export function useIsTogether(): boolean {
  return useStore(useWatching().room.mode) === 'together';
}

/** Whether the user may play and pause: for everybody, or for themselves. */
export function useMayAct(): boolean {
  const mayControl = useStore(useWatching().room.mayControl);
  return !useIsTogether() || mayControl;
}

/** What an item is called, as far as it is known by now. */
export function useTitle(item: WatchItem | null): string | null {
  const { room } = useWatching();
  return useStore({ subscribe: room.details.subscribe, get: () => item && room.titleOf(item) });
}

/** A ref for the button that comes when the other one was pressed: it has the focus then. */
export function useSuccessor(isThere: boolean) {
  const { pressed } = useWatching();
  const button = useRef<View>(null);
  useEffect(() => {
    if (!isThere || !pressed.get()) return;
    pressed.set(false);
    screenReader.moveTo(button.current);
  }, [isThere, pressed]);
  return button;
}

export function useToggle(): () => void {
  const { room, pressed } = useWatching();
  return () => {
    const before = room.playing.get();
    room.toggle();
    pressed.set(room.playing.get() !== before);
  };
}
