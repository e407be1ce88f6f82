import { createOwnedStore } from '@/backend/data/owner';
import { uuid } from '@/platform/kept/random';

/** Somebody who enters the same again so soon has come back to a form that hadn't heard that it was stored. */
const SAME_MS = 60_000;

/**
 * The ids of plans that are on their way, have failed, or were stored a moment ago, by their words and their form. The
 * calendar is closed whenever the chat is in front, so it can't keep them.
 */
const known = createOwnedStore(() => new Map<string, string>());

/**
 * Stores a new plan, and a second try under the same id: often only the answer to the first was lost. `words` say what the
 * plan is. One that a `form` failed to store keeps its id also when the words are corrected, unless it `isThere` by now:
 * then the user sees it, and means another one.
 */
export async function withPlanId(
  words: string,
  store: (id: string) => Promise<unknown>,
  form?: { key: string; isThere: (id: string) => boolean },
): Promise<void> {
  const ids = known.get();
  const failed = form && ids.get(form.key);
  const id = ids.get(words) ?? (failed && !form.isThere(failed) ? failed : uuid());
  ids.set(words, id);
  if (form) ids.set(form.key, id);
  await store(id);
  for (const [other, its] of ids) if (its === id && other !== words) ids.delete(other);
  setTimeout(() => ids.delete(words), SAME_MS);
}
