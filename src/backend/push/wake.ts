import { report } from '@/backend/client/report';
import { supabase } from '@/backend/client/supabase';
import type { WakeBody } from '@/backend/models/push';

/** Asks the backend to wake the others, and answers how many phones it sent a push. Never fails. */
export async function wake(body: WakeBody): Promise<number> {
  try {
    const { data, error } = await supabase.functions.invoke<{ sent?: unknown }>('ring', { body });
    if (error) throw new Error(`ring refused: ${await detailOf(error)}`);
    return Number(data?.sent) || 0;
  } catch (error) {
    report(error, 'push.wake');
    return 0;
  }
}

/** Tells somebody of the invitation that they were just sent. Never fails. */
export const wakeInvited = (invitationId: string): Promise<void> =>
  tell({ kind: 'invite', invitationId }, 'push.invite');

/** Tells whoever may let somebody into a room that they have asked. Never fails. */
export const wakeDeciders = (requestId: string): Promise<void> => tell({ kind: 'join', requestId }, 'join.wake');

async function tell(body: WakeBody, where: string): Promise<void> {
  try {
    const { error } = await supabase.functions.invoke('ring', { body });
    if (error) throw error;
  } catch (error) {
    report(error, where);
  }
}

/** A refusal carries the answer. A phone has more than one class of these, so it is known by what it can do. */
async function detailOf({ message, context }: { message: string; context?: Partial<Response> }): Promise<string> {
  if (!context?.status || !context.text) return message;
  return `${context.status} ${await context.text().catch(() => '')}`;
}
