import { listOf } from '@/backend/models/fields';

/** So many ids of deleted messages are kept for a room once all its messages are known. */
const HIDDEN_CAP = 500;

/** The messages that the user has deleted for themselves in a room, oldest first, from the stored text. */
export function parseHidden(stored: string | null | undefined): string[] {
  try {
    return listOf(JSON.parse(stored || '[]'), Infinity).filter((id) => typeof id === 'string');
  } catch {
    return [];
  }
}

/** Drops the ids of messages that are gone. The same list when nothing changed. */
export function pruneHidden(
  hidden: readonly string[],
  present: ReadonlySet<string>,
  cap = HIDDEN_CAP,
): readonly string[] {
  const kept = hidden.filter((id) => present.has(id)).slice(-cap);
  return kept.length === hidden.length ? hidden : kept;
}
