import { createStore } from '@/store';
import type { GiphyRef } from '../giphyRef';
import type { GiphyPage } from './giphy';

/** How long the user must have stopped typing. */
const PAUSE_MS = 350;

type Results = { items: readonly GiphyRef[]; status: 'idle' | 'loading' | 'failed' };
type Search = (query: string, offset: number) => Promise<GiphyPage | 'not-set-up' | 'failed'>;

/** What a search shows while its text changes and further pages come in. What was found last stays until then. */
export function createGiphyResults(search: Search) {
  const results = createStore<Results>({ items: [], status: 'loading' });
  let asked = '';
  let next: number | null = null;
  let latest = 0;
  let typing: ReturnType<typeof setTimeout> | undefined;

  async function load(query: string, offset: number) {
    const mine = ++latest;
    asked = query;
    results.set({ ...results.get(), status: 'loading' });
    const page = await search(query, offset);
    if (mine !== latest) return;
    const { items } = results.get();
    if (typeof page === 'string') return results.set({ items, status: 'failed' });
    next = page.next;
    const shown = offset === 0 ? page.items : [...items, ...page.items];
    const ids = shown.map(({ id }) => id);
    results.set({ items: shown.filter(({ id }, index) => ids.indexOf(id) === index), status: 'idle' });
  }

  function type(query: string) {
    clearTimeout(typing);
    typing = setTimeout(() => void load(query, 0), query ? PAUSE_MS : 0);
  }

  return {
    results,
    /** Searches for what the user types, once they pause; without a text it shows what is popular. */
    type,
    /** Loads the next page, when there is one. */
    more() {
      const { items, status } = results.get();
      if (next !== null && status === 'idle' && items.length > 0) void load(asked, next);
    },
    again: () => load(asked, 0),
    start() {
      type('');
      return () => clearTimeout(typing);
    },
  };
}
