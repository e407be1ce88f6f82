import { createOwnedStore } from '@/backend/data/owner';
import { uuid } from '@/platform/kept/random';

/** Whoever says the same again so soon means the same: they have come back to a form that hadn't heard that it was stored. */
const SAME_MS = 60_000;

/** Of what is on its way, or failed: often only the answer was lost. They outlive the calendar, which closes behind the chat. */
const open = createOwnedStore(() => new Map<string, string>());

/**
 * Stores something new under an id that is its own until it is stored. `words` say what it is. What a `form` failed to
 * store keeps its id when the words are corrected, for often only the answer was lost. Whoever can see that it `isThere`
 * means another one.
 */
export async function withPlanId(
  words: string,
  store: (id: string) => Promise<unknown>,
  form?: { key: string; isThere: (id: string) => boolean },
): Promise<void> {
  const ids = open.get();
  const failed = form && ids.get(form.key);
  const id = ids.get(words) ?? (failed && !form.isThere(failed) ? failed : uuid());
  ids.set(words, id);
  if (form) ids.set(form.key, id);
  await store(id);
  for (const [other, its] of ids) if (its === id && other !== words) ids.delete(other);
  setTimeout(() => ids.delete(words), SAME_MS);
}
