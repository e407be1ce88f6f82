import { useEffect } from 'react';
import { onChatPrefsChanged, readChatPrefs } from '@/backend/data/chatPrefs';
import { HISTORY_LENGTH, readRoomHistory } from '@/backend/data/messages';
import type { Message } from '@/backend/models/message';
import { timeOf } from '@/backend/models/time';
import { readHidden } from '@/rooms/hiddenMessages';
import type { Visibility } from '@/rooms/thread/disappearing';
import { useReading } from '@/rooms/useReading';

type ChatHistory = {
  messages: readonly Message[];
  visibility: Visibility;
  /** The time of the first message that was read, when the user may see older ones that weren't. */
  since: string | null;
};

/**
 * A chat's newest messages, with what hides some of them. Without that none may show: the user may have cleared them. They
 * are read again when the user comes back from another screen, where they may have deleted some. Another chat needs a key
 * of its own.
 */
export function useChatHistory(roomId: string, where: string) {
  const { answer: history = null, error, load } = useReading(() => readHistory(roomId), where);
  useEffect(() => onChatPrefsChanged((changed) => void (changed === roomId && load())), [roomId, load]);
  return { history, hasFailed: error !== null };
}

async function readHistory(roomId: string): Promise<ChatHistory> {
  const reads = [readChatPrefs(roomId), readHidden(roomId), readRoomHistory(roomId)] as const;
  const [{ clearedBefore }, hidden, messages] = await Promise.all(reads);
  const since = historySince(messages, clearedBefore);
  return { messages, visibility: { now: new Date(), clearedBefore, hidden }, since };
}

/** The time of the first of a chat's newest messages, when there are older ones that the user may see. */
export function historySince(messages: readonly Message[], clearedBefore: string | null): string | null {
  const first = messages.length < HISTORY_LENGTH ? undefined : messages[0]?.createdAt;
  return first === undefined || timeOf(first) <= timeOf(clearedBefore) ? null : first;
}
