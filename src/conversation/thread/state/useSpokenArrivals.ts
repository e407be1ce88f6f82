import { useEffect, useEffectEvent, useRef } from 'react';
import type { Flare } from '@/backend/models/checkIns';
import type { Message } from '@/backend/models/message';
import type { Reaction } from '@/expressions/reactions/reaction';
import { screenReader } from '@/platform/keys/screenReader';
import type { RoomPerson } from '@/rooms/room';
import { answerLine, isFromMe } from '../lines/messageRow';
import { senderOf } from '../sender';
import { arrivalWords, newsSince, spokenOf } from './arrivalWords';

/** What comes within this time is told together. */
const TOGETHER_MS = 600;

type Reading<News> = {
  /** Another one each time that something has come. */
  newest: unknown;
  /** What the chat held when it was opened has been read. */
  isReady: boolean;
  /** What has come since it was last asked for. */
  take: () => readonly News[];
  said: (one: News) => { who: string; text: string };
};

/** Reads out what comes, once. */
export function useReadOut<News>({ newest, isReady, take, said }: Reading<News>) {
  const news = useRef<News[]>([]);
  const find = useEffectEvent(() => void news.current.push(...take()));
  const tell = useEffectEvent(() => {
    const words = arrivalWords(news.current.map(said));
    news.current = [];
    if (words) screenReader.announce(words);
  });
  useEffect(() => {
    if (!isReady) return;
    find();
    if (news.current.length === 0) return;
    const telling = setTimeout(tell, TOGETHER_MS);
    return () => clearTimeout(telling); // the next ones come along
  }, [isReady, newest]);
}

type Chat = {
  messages: readonly Message[];
  people: readonly RoomPerson[];
  me: string | null;
  isReady: boolean;
  /** The user is in it. Elsewhere notifications tell. */
  isSeen: boolean;
};

/** Reads out what others write in the open chat. */
export function useSpokenArrivals({ messages, people, me, isReady, isSeen }: Chat) {
  const last = useRef<string | null>(null);
  const newest = messages.at(-1)?.createdAt ?? '';
  function take() {
    const before = last.current;
    if (before !== null && newest <= before) return [];
    last.current = newest;
    if (before === null || !isSeen) return [];
    return newsSince(before, messages, (message) => isFromMe(message, senderOf(message, people), me));
  }
  useReadOut({ newest, isReady, take, said: (message) => spokenOf(message, people) });
}

/** Reads out how somebody answers a check-in of the open chat, also the user. */
export function useSpokenAnswers(checkIns: readonly Flare[], { people, isSeen }: Pick<Chat, 'people' | 'isSeen'>) {
  const waiting = useRef<ReadonlySet<string>>(new Set());
  const tell = useEffectEvent((answered: Flare) => isSeen && screenReader.announce(answerLine(answered, people) ?? ''));
  useEffect(() => {
    const answered = checkIns.find(({ id, answer }) => answer !== null && waiting.current.has(id));
    waiting.current = new Set(checkIns.filter(({ answer }) => answer === null).map(({ id }) => id));
    if (answered) tell(answered);
  }, [checkIns]);
}

/** Reads out what others put under a message of the open chat. */
export function useSpokenReactions(newest: Reaction | null, { people, isSeen }: Pick<Chat, 'people' | 'isSeen'>) {
  const tell = useEffectEvent(({ userId, emoji }: Reaction) => {
    const who = people.find((person) => person.userId === userId)?.name ?? 'Someone';
    if (isSeen) screenReader.announce(`${who} reacted ${emoji}`);
  });
  useEffect(() => void (newest && tell(newest)), [newest]);
}
