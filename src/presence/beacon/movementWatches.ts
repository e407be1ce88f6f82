import { ask } from '@/backend/client/ask';
import { currentUserId } from '@/backend/client/currentUser';
import { supabase } from '@/backend/client/supabase';
import { joinNames } from '@/joinNames';

/*
 * Who wants to hear when a member starts or stops moving. The backend sends the alerts; the member sees who gets them,
 * and can stop each.
 */

export async function isWatching(memberId: string): Promise<boolean> {
  const me = await currentUserId();
  return me !== null && (await watchersOf(memberId)).includes(me);
}

/** Answers whether the user watches the member now. Fails with "not_sharing_exact" where there is nothing to watch. */
export const setWatching = (memberId: string, on: boolean): Promise<boolean> =>
  ask(supabase.rpc('set_movement_watch', { p_member: memberId, p_on: on }));

/** The users who watch a member: those whom the user may see, which are all for their own membership. */
export async function watchersOf(memberId: string): Promise<string[]> {
  const watches = supabase.from('movement_watches').select('watcher_id').eq('subject_member_id', memberId);
  return (await ask(watches)).map((watch) => watch.watcher_id);
}

/** Ends another person's watch over the user's own membership. */
export async function stopWatcher(myMemberId: string, watcherId: string): Promise<void> {
  const watches = supabase.from('movement_watches').delete();
  await ask(watches.eq('subject_member_id', myMemberId).eq('watcher_id', watcherId));
}

export const watchLabel = (name: string): string => `Tell me when ${name} starts or stops moving`;

export const watchNote = (name: string): string => `${name} can see that you get these, and can stop them.`;

/** Tells the watched who watches them; null when nobody does. */
export function watchersLine(names: readonly string[]): string | null {
  if (names.length === 0) return null;
  return `${joinNames(names)} ${names.length === 1 ? 'gets' : 'get'} an alert when you start or stop moving.`;
}
