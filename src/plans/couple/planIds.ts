import { createOwnedStore } from '@/backend/data/owner';
import { uuid } from '@/platform/kept/random';

/** Whoever says the same again so soon means the same: they have come back to a form that hadn't heard that it was stored. */
const SAME_MS = 60_000;

/** Of what is on its way, or failed: often only the answer was lost. They outlive the calendar, which closes behind the chat. */
const open = createOwnedStore(() => new Map<string, string>());

/** Stores something new under an id that is its own until it is stored. `words` say what it is. */
export async function withPlanId(words: string, store: (id: string) => Promise<void>): Promise<void> {
  const ids = open.get();
  const id = ids.get(words) ?? uuid();
  ids.set(words, id);
  await store(id);
  setTimeout(() => ids.delete(words), SAME_MS);
}
