import type { Message } from '@/backend/models/message';

/** A search for a quoted message gives up after so many older pages. */
export const JUMP_PAGE_LIMIT = 40;

export const JUMP_LINE = {
  deleted: 'That message was deleted.',
  gone: "That message isn't here any more.",
  lost: "Couldn't find that message. Try again.",
};

/** Where a tap on a quote leads: "older" asks for one more page. */
export function jumpTarget(
  messages: readonly Pick<Message, 'id' | 'deletedAt'>[],
  id: string,
  hasOlder: boolean,
): 'here' | 'deleted' | 'older' | 'gone' {
  const found = messages.find((message) => message.id === id);
  if (found) return found.deletedAt ? 'deleted' : 'here';
  return hasOlder ? 'older' : 'gone';
}
