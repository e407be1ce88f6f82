import type { PostgrestSingleResponse } from '@supabase/supabase-js';
import { ask } from '@/backend/client/ask';
import { uuid } from '@/platform/kept/random';
import { isTaken } from './missing';

/**
 * Gives new rows their ids. What couldn't be stored keeps its own for the next try: often only the answer was lost, and
 * with another id it would be there twice. `words` say what is stored. Whoever can see that it is there, says so by
 * `isThere`, and means another one by the next press.
 */
export function createIds() {
  const failed = new Map<string, string>();
  return async function withId<T>(
    words: string,
    store: (id: string) => Promise<T>,
    isThere = (_id: string) => false,
  ): Promise<T> {
    const last = failed.get(words);
    const id = last && !isThere(last) ? last : uuid();
    failed.delete(words);
    try {
      return await store(id);
    } catch (error) {
      failed.set(words, id);
      throw error;
    }
  };
}

/** Stores a row that has an id of the app's own. One that is taken was stored by an earlier try. */
export async function storeOnce(insert: PromiseLike<PostgrestSingleResponse<null>>): Promise<void> {
  try {
    await ask(insert);
  } catch (error) {
    if (!isTaken(error)) throw error;
  }
}
