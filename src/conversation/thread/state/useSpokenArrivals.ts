import { useEffect, useEffectEvent, useRef } from 'react';
import type { Message } from '@/backend/models/message';
import { screenReader } from '@/platform/screenReader';
import type { RoomPerson } from '@/rooms/room';
import { isFromMe, quoteOf } from '../lines/messageRow';
import { senderOf } from '../sender';
import { arrivalWords, newsSince } from './arrivalWords';

/** What comes within this time is told together. */
const TOGETHER_MS = 600;

type Chat = {
  messages: readonly Message[];
  people: readonly RoomPerson[];
  me: string | null;
  /** What the chat held when it was opened has been read. */
  isReady: boolean;
  /** The user is in it. Elsewhere notifications tell. */
  isSeen: boolean;
};

/** Reads out what others write in the open chat, once. */
export function useSpokenArrivals({ messages, people, me, isReady, isSeen }: Chat) {
  const last = useRef<string | null>(null);
  const news = useRef<Message[]>([]);
  const newest = messages.at(-1)?.createdAt ?? '';
  const take = useEffectEvent(() => {
    const before = last.current;
    if (before !== null && newest <= before) return;
    last.current = newest;
    if (before === null || !isSeen) return;
    news.current.push(...newsSince(before, messages, (message) => isFromMe(message, senderOf(message, people), me)));
  });
  const tell = useEffectEvent(() => {
    const words = arrivalWords(news.current.map((message) => quoteOf(message, people)));
    news.current = [];
    if (words) screenReader.announce(words);
  });
  useEffect(() => {
    if (!isReady) return;
    take();
    if (news.current.length === 0) return;
    const telling = setTimeout(tell, TOGETHER_MS);
    return () => clearTimeout(telling); // the next ones come along
  }, [isReady, newest]);
}
