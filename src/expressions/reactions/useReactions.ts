import { useEffect, useState } from 'react';
import { frameOut } from '@/frameOut';
import { readCachedReactions, saveCachedReactions } from '@/rooms/cache/messageCache';
import { isRealRoom } from '@/rooms/realRoom';
import { useStore } from '@/store';
import { createReactions } from './reactions';
import { onReaction, readReactions, setReaction } from './reactionsData';

const calls = {
  readReactions: (...which: Parameters<typeof readReactions>) => frameOut().then(() => readReactions(...which)),
  setReaction,
  onReaction,
  readCachedReactions,
  saveCachedReactions,
};

/**
 * The reactions to the messages that a chat has loaded. `me` is the user's id. A message's list stays the same object
 * until its own reactions change.
 */
export function useReactions(roomId: string | null, messageIds: readonly string[], me: string | null) {
  const room = isRealRoom(roomId) ? roomId : null;
  const [reactions, setReactions] = useState(() => createReactions(room, me, calls));
  if (reactions.roomId !== room || reactions.me !== me) setReactions(createReactions(room, me, calls));
  useEffect(() => reactions.start(), [reactions]);
  useEffect(() => reactions.follow(messageIds), [reactions, messageIds]);
  const groups = useStore(reactions.groups);
  return {
    groups,
    newest: useStore(reactions.newest),
    react: reactions.react,
    /** The user's own emoji on a message. */
    mine: (messageId: string): string | null => groups.get(messageId)?.find(({ mine }) => mine)?.emoji ?? null,
  };
}
