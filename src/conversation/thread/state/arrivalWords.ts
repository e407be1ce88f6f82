import type { Message } from '@/backend/models/message';
import type { RoomPerson } from '@/rooms/room';
import { quoteOf } from '../lines/messageRow';

/** What came after `last`, the time of the newest message that was there; older pages and the user's own are no news. */
export const newsSince = (last: string, messages: readonly Message[], isMine: (message: Message) => boolean) =>
  messages.filter((message) => message.createdAt > last && !message.deletedAt && !isMine(message));

const HAS_WORDS = new Set(['system', 'card', 'flare']);

/** What a message tells, and who; nobody of what the app itself has noted, such as a call or a day to come. */
export function spokenOf(message: Message, people: readonly RoomPerson[]): { who: string; text: string } {
  const { who, text } = quoteOf(message, people);
  if (!HAS_WORDS.has(message.kind) || !message.body) return { who, text };
  return { who: message.kind === 'system' ? '' : who, text: message.body };
}

/** As it is read out: one message in its words, several as a number. */
export function arrivalWords(news: readonly { who: string; text: string }[]): string | null {
  const [first] = news;
  if (!first) return null;
  return news.length === 1 ? [first.who, first.text].filter(Boolean).join(': ') : `${news.length} new messages`;
}
