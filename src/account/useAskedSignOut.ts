import { inTime } from '@/backend/client/inTime';
import { countUnsent } from '@/backend/data/outbox';
import { counted } from '@/counted';
import { dialogs } from '@/platform/screen/dialogs';
import { losses } from './leaving';
import { useSignOut } from './useSignOut';

/** Nobody stays signed in because the phone can't say what they would lose. */
const PATIENCE_MS = 3_000;

/**
 * Signs out as `useSignOut` does, but asks first when something would be lost that is on this phone alone. Answers whether
 * the user went on.
 */
export function useAskedSignOut(): () => Promise<boolean> {
  const signOut = useSignOut();
  return async () => {
    const sentences = [unsentLoss(), ...losses.map(async (load) => (await load())())];
    const found = await Promise.all(sentences.map((sentence) => inTime(sentence, PATIENCE_MS).catch(() => null)));
    const message = found.filter(Boolean).join(' ');
    const question = { title: 'Sign out?', action: 'Sign out', destructive: true };
    if (message && !(await dialogs.confirm({ ...question, message }))) return false;
    await signOut();
    return true;
  };
}

/** What was written here and never sent, in words. */
async function unsentLoss(): Promise<string | null> {
  const { messages, moments } = await countUnsent();
  const all = [messages > 0 && counted(messages, 'message'), moments > 0 && counted(moments, 'moment')]
    .filter(Boolean)
    .join(' and ');
  if (!all) return null;
  const isOne = messages + moments === 1;
  return `${all} ${isOne ? "hasn't" : "haven't"} been sent yet, and would be lost.`;
}
