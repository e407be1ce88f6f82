import { useEffect, useState } from 'react';
import { report } from '@/backend/client/report';
import { onChatPrefsChanged, readChatPrefs } from '@/backend/data/chatPrefs';
import { readRoomHistory } from '@/backend/data/messages';
import type { Message } from '@/backend/models/message';
import type { Visibility } from '@/rooms/thread/disappearing';

export type ChatHistory = { messages: readonly Message[]; visibility: Visibility };

/** A chat's newest messages, with what hides some of them. Without that none may show: the user may have cleared them. */
export function useChatHistory(roomId: string, where: string) {
  const [history, setHistory] = useState<ChatHistory | null>(null);
  const [hasFailed, setFailed] = useState(false);
  const [asked, setAsked] = useState(0);
  useEffect(() => {
    const reload = () => setAsked((count) => count + 1);
    return onChatPrefsChanged((changed) => changed === roomId && reload());
  }, [roomId]);
  useEffect(() => {
    let isCurrent = true;
    async function read() {
      try {
        const [{ clearedBefore }, messages] = await Promise.all([readChatPrefs(roomId), readRoomHistory(roomId)]);
        if (!isCurrent) return;
        setHistory({ messages, visibility: { now: new Date(), clearedBefore } });
        setFailed(false);
      } catch (error) {
        report(error, where);
        if (isCurrent) setFailed(true);
      }
    }
    void read();
    return () => void (isCurrent = false);
  }, [roomId, where, asked]);
  return { history, hasFailed };
}
