import { useEffect, useState } from 'react';
import { eachTimeOnline } from '@/backend/client/online';
import { reported } from '@/backend/client/report';
import { readRoomHistory } from '@/backend/data/messages';
import type { Message } from '@/backend/models/message';
import { readHidden } from '@/rooms/hiddenMessages';
import { useFocused } from '@/design/motion/useAwake';
import { type RoomMedia, roomMedia } from '@/rooms/thread/roomMedia';
import { useChatPrefs } from '@/rooms/useChatPrefs';
import { shownStars } from '../media/shownStars';
import { sinceDay } from '../media/times';
import { historySince } from '../media/useChatHistory';

export type ChatSide = {
  prefs: ReturnType<typeof useChatPrefs>;
  media: RoomMedia | null;
  /** From when on these were looked for when the chat is older, as in " since 9 Dec". */
  since: string;
  /** How many the user has starred. */
  starred: number | null;
};

/** What the rows about a chat show of it. A chat that is cleared is read anew. */
export function useChatSide(chatId: string | null): ChatSide {
  const prefs = useChatPrefs(chatId);
  const { clearedBefore, loaded } = prefs;
  const [read, setRead] = useState<{ history: Message[]; hidden: string[]; at: Date } | null>(null);
  const [starred, setStarred] = useState<number | null>(null);
  useEffect(() => {
    if (!chatId || !loaded) return; // what was cleared must not count for a moment
    let isCurrent = true;
    const keep = ([history, hidden]: [Message[], string[]]) =>
      isCurrent && setRead({ history, hidden, at: new Date() });
    const release = eachTimeOnline(() =>
      Promise.all([readRoomHistory(chatId), readHidden(chatId)]).then(keep, reported('chatInfo.history')),
    );
    return () => {
      release();
      isCurrent = false;
    };
  }, [chatId, clearedBefore, loaded]);
  const isFocused = useFocused(); // on the screen of the stars, which opens from here, the user may take some back
  useEffect(() => {
    if (!chatId || !isFocused) return;
    let isCurrent = true;
    const take = ({ length }: readonly unknown[]) => isCurrent && setStarred(length);
    const release = eachTimeOnline(() => shownStars(chatId).then(take, reported('chatInfo.starred')));
    return () => {
      release();
      isCurrent = false;
    };
  }, [chatId, isFocused]);
  return {
    prefs,
    media: read && roomMedia(read.history, { now: read.at, clearedBefore, hidden: read.hidden }),
    since: read ? sinceDay(historySince(read.history, clearedBefore), read.at) : '',
    starred,
  };
}
