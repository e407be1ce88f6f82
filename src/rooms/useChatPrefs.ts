import { useEffect, useState } from 'react';
import { eachTimeOnline } from '@/backend/client/online';
import { reported } from '@/backend/client/report';
import type { ChatPrefs } from '@/backend/models/chatPrefs';
import { createStore, useStore } from '@/store';
import { onChatPrefsChanged, readChatPrefs } from '@/backend/data/chatPrefs';

type Held = ChatPrefs & { loaded: boolean };

/** The choices for one chat, kept current. */
function createHolder(roomId: string | null | undefined) {
  const prefs = createStore<Held>({ muted: false, clearedBefore: null, available: true, loaded: false });
  let latest = 0;

  async function refresh(): Promise<void> {
    if (!roomId) return;
    const mine = ++latest;
    const before = prefs.get();
    const read = await readChatPrefs(roomId).catch(reported('chatPrefs.read'));
    if (mine !== latest) return; // a slow answer must not undo a newer one
    const held = prefs.get();
    // What was chosen on the screen meanwhile stands; the backend was asked before that.
    const chosen = Object.entries(held).filter(([key, value]) => value !== before[key as keyof Held]);
    prefs.set({ ...held, ...read, ...Object.fromEntries(chosen), loaded: true });
  }

  return {
    roomId,
    prefs,
    refresh,
    set(next: ChatPrefs | ((held: ChatPrefs) => ChatPrefs)) {
      const held = prefs.get();
      prefs.set({ ...held, ...(typeof next === 'function' ? next(held) : next) });
    },
    start() {
      const release = eachTimeOnline(refresh);
      const stop = onChatPrefsChanged((changed) => {
        if (changed === roomId) void refresh();
      });
      return () => {
        release();
        stop();
      };
    },
  };
}

/**
 * The user's choices for the chat that a screen shows. `set` shows a change before the backend has confirmed it,
 * `refresh` reads them again.
 */
export function useChatPrefs(roomId: string | null | undefined) {
  const [holder, setHolder] = useState(() => createHolder(roomId));
  if (holder.roomId !== roomId) setHolder(createHolder(roomId));
  useEffect(() => holder.start(), [holder]);
  return { ...useStore(holder.prefs), refresh: holder.refresh, set: holder.set };
}
