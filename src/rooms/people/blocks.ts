import { ask } from '@/backend/client/ask';
import { myUserId } from '@/backend/client/currentUser';
import { reported } from '@/backend/client/report';
import { supabase } from '@/backend/client/supabase';
import { createListeners } from '@/listeners';

const cleanups = createListeners<[me: string, blockedId: string], Promise<void>>();

/** Runs whenever the user has blocked somebody, to clear away what the phone holds of that person. */
export const onBlocked = cleanups.add;

const changes = createListeners<[userId: string, isBlocked: boolean]>();

/** Hears whom the user blocks, and whom no longer. Answers the release. */
export const onBlockChange = changes.add;

/** Keeps the two apart from now on. Settles when the phone holds nothing of that person any more. */
export async function blockPerson(userId: string): Promise<void> {
  const me = await myUserId();
  await ask(supabase.from('blocks').insert({ blocker_id: me, blocked_id: userId }));
  changes.tell(userId, true);
  const underWay = cleanups.tell(me, userId);
  await Promise.all(underWay.map((cleanup) => cleanup.catch(reported('block.cleanup')))); // the block itself stands
}

export async function unblockPerson(userId: string): Promise<void> {
  await ask(supabase.rpc('unblock_person', { p_user: userId }));
  changes.tell(userId, false);
}

export async function blockedUserIds(): Promise<string[]> {
  return (await ask(supabase.from('blocks').select('blocked_id'))).map((row) => row.blocked_id);
}
