import { useEffect, useState } from 'react';
import { eachTimeOnline } from '@/backend/client/online';
import { report } from '@/backend/client/report';
import { onChatPrefsChanged, readChatPrefs } from '@/backend/data/chatPrefs';
import { readRoomHistory } from '@/backend/data/messages';
import type { Message } from '@/backend/models/message';
import { readHidden } from '@/rooms/hiddenMessages';
import { useFocused } from '@/design/motion/useAwake';
import type { Visibility } from '@/rooms/thread/disappearing';

type ChatHistory = { messages: readonly Message[]; visibility: Visibility };

/**
 * A chat's newest messages, with what hides some of them. Without that none may show: the user may have cleared them. They
 * are read again when the user comes back from another screen, where they may have deleted some.
 */
export function useChatHistory(roomId: string, where: string) {
  const [history, setHistory] = useState<ChatHistory | null>(null);
  const [hasFailed, setFailed] = useState(false);
  const [asked, setAsked] = useState(0);
  const isFocused = useFocused();
  useEffect(() => {
    const reload = () => setAsked((count) => count + 1);
    return onChatPrefsChanged((changed) => changed === roomId && reload());
  }, [roomId]);
  useEffect(() => {
    if (!isFocused) return;
    let isCurrent = true;
    async function read() {
      try {
        const reads = [readChatPrefs(roomId), readHidden(roomId), readRoomHistory(roomId)] as const;
        const [{ clearedBefore }, hidden, messages] = await Promise.all(reads);
        if (!isCurrent) return;
        setHistory({ messages, visibility: { now: new Date(), clearedBefore, hidden } });
        setFailed(false);
      } catch (error) {
        report(error, where);
        if (isCurrent) setFailed(true);
      }
    }
    const release = eachTimeOnline(read);
    return () => {
      release();
      isCurrent = false;
    };
  }, [roomId, where, asked, isFocused]);
  return { history, hasFailed };
}
