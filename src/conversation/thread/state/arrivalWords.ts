import type { Message } from '@/backend/models/message';

/** What came after `last`, the time of the newest message that was there; older pages and the user's own are no news. */
export const newsSince = (last: string, messages: readonly Message[], isMine: (message: Message) => boolean) =>
  messages.filter((message) => message.createdAt > last && !message.deletedAt && !isMine(message));

/** As it is read out: one message in its words, several as a number. */
export function arrivalWords(news: readonly { who: string; text: string }[]): string | null {
  const [first] = news;
  if (!first) return null;
  return news.length === 1 ? `${first.who}: ${first.text}` : `${news.length} new messages`;
}
