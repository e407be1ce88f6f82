import { report, reported } from '@/backend/client/report';
import { type CallWindow, type CallWindowEvent, findCallWindow } from '@/platform/sound/callWindow';

/** Asks the phone's call module for something, when this build has it. Answers whether it has. Never fails. */
export function tellPhone(where: string, ask: (phone: CallWindow) => unknown): boolean {
  const phone = findCallWindow();
  if (!phone) return false;
  try {
    Promise.resolve(ask(phone)).catch(reported(where));
  } catch (error) {
    report(error, where);
  }
  return true;
}

/** What the module answers, or undefined when it can't. */
export function askPhone(ask: (phone: CallWindow) => unknown): unknown {
  try {
    const phone = findCallWindow();
    return phone ? ask(phone) : undefined;
  } catch {
    return undefined;
  }
}

/** The same for a question of yes or no; null when it can't tell. */
export function askWhether(ask: (phone: CallWindow) => unknown): boolean | null {
  const answer = askPhone(ask);
  return typeof answer === 'boolean' ? answer : null;
}

/** Hears the module until released. An older build that lacks the operation behind an event doesn't send it either. */
export function hearPhone(
  event: CallWindowEvent,
  listener: (event: unknown) => void,
  needs?: keyof CallWindow,
): () => void {
  const phone = findCallWindow();
  if (!phone || (needs && !phone[needs])) return () => {};
  const subscription = phone.addListener(event, listener);
  return () => subscription.remove();
}
