import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import { looseText, type Raw } from '@/backend/models/fields';
import { followRows } from '@/backend/realtime/rowFeed';
import { onBlockChange } from '@/rooms/people/blocks';
import type { Reaction } from './reaction';

/** Longer lists don't fit into an address. */
const IDS_AT_ONCE = 100;

export async function readReactions(roomId: string, messageIds: readonly string[]): Promise<Reaction[]> {
  const found: Reaction[] = [];
  for (let from = 0; from < messageIds.length; from += IDS_AT_ONCE) {
    const rows = await ask(
      supabase
        .from('message_reactions')
        .select('message_id, user_id, emoji, created_at')
        .eq('constellation_id', roomId)
        .in('message_id', messageIds.slice(from, from + IDS_AT_ONCE)),
    );
    found.push(...rows.map(toReaction));
  }
  return found;
}

/** Puts the user's reaction in the place of the one that they had; null takes it back. */
export async function setReaction(messageId: string, emoji: string | null): Promise<void> {
  await ask(supabase.rpc('set_reaction', { p_message: messageId, p_emoji: emoji }));
}

/**
 * Hears every change of a room's reactions, until released. `onGap` is called when some may have been missed, and when
 * others may be read than before.
 */
export function onReaction(roomId: string, onChange: (reaction: Reaction) => void, onGap: () => void): () => void {
  const stop = followRows({
    name: `reactions:${roomId}`,
    table: 'message_reactions',
    changes: ['INSERT', 'UPDATE'],
    filter: `constellation_id=eq.${roomId}`,
    onRow: (row) => onChange(toReaction(row)),
    onGap,
    onJoin: onGap, // a change since the first read and before the feed hears would be missed too
  });
  const stopBlocks = onBlockChange(onGap);
  return () => {
    stop();
    stopBlocks();
  };
}

const toReaction = (row: Raw<'message_reactions'>): Reaction => ({
  messageId: looseText(row.message_id) ?? '',
  userId: looseText(row.user_id) ?? '',
  emoji: looseText(row.emoji),
  createdAt: looseText(row.created_at) ?? '',
});
