import { countUnsent } from '@/backend/data/outbox';
import { counted } from '@/counted';
import { dialogs } from '@/platform/screen/dialogs';
import { useSignOut } from './useSignOut';

/**
 * Signs out as `useSignOut` does, but asks first when something would be lost that was written here and never sent.
 * Answers whether the user went on.
 */
export function useAskedSignOut(): () => Promise<boolean> {
  const signOut = useSignOut();
  return async () => {
    const message = lossOf(await countUnsent().catch(() => ({ messages: 0, moments: 0 })));
    const question = { title: 'Sign out?', action: 'Sign out', destructive: true };
    if (message !== null && !(await dialogs.confirm({ ...question, message }))) return false;
    await signOut();
    return true;
  };
}

/** What signing out would lose, in words; null when that is nothing. */
function lossOf({ messages, moments }: { messages: number; moments: number }): string | null {
  const all = [messages > 0 && counted(messages, 'message'), moments > 0 && counted(moments, 'moment')]
    .filter(Boolean)
    .join(' and ');
  if (!all) return null;
  const isOne = messages + moments === 1;
  return `${all} ${isOne ? "hasn't" : "haven't"} been sent yet, and would be lost.`;
}
