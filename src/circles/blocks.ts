import { ask } from '@/backend/client/ask';
import { myUserId } from '@/backend/client/currentUser';
import { report } from '@/backend/client/report';
import { supabase } from '@/backend/client/supabase';

type Cleanup = (me: string, blockedId: string) => Promise<void>;

const cleanups = new Set<Cleanup>();

/** Runs whenever the user has blocked somebody, to clear away what the phone holds of that person. */
export function onBlocked(cleanup: Cleanup): () => void {
  cleanups.add(cleanup);
  return () => void cleanups.delete(cleanup);
}

/** Keeps the two apart from now on. Settles when the phone holds nothing of that person any more. */
export async function blockPerson(userId: string): Promise<void> {
  const me = await myUserId();
  await ask(supabase.from('blocks').insert({ blocker_id: me, blocked_id: userId }));
  const reported = (error: unknown) => report(error, 'block.cleanup'); // the block itself stands
  await Promise.all([...cleanups].map((cleanup) => cleanup(me, userId).catch(reported)));
}

export async function unblockPerson(userId: string): Promise<void> {
  await ask(supabase.from('blocks').delete().eq('blocked_id', userId));
}

/** Whom the user has blocked. */
export async function blockedUserIds(): Promise<string[]> {
  return (await ask(supabase.from('blocks').select('blocked_id'))).map((row) => row.blocked_id);
}
