import { createStore } from '@/store';
import { createTurnsEach } from '@/turns';
import type { SharedListItem } from '../data/lists';

/** What an item shows, and the last turn of reading whose answer may not know of it yet. */
type Mark = { done: boolean; until: number };
export type Marks = ReadonlyMap<string, Mark>;

/** A tick shows from the press on, and those of one item are stored in the order of the presses. `turns` says how often the lists have been read by now. */
export function createTicks(turns: () => number) {
  const marks = createStore<Marks>(new Map());
  const inTurn = createTurnsEach();
  const put = (itemId: string, mark: Mark) => marks.set(new Map(marks.get()).set(itemId, mark));
  return {
    marks,
    async tick(itemId: string, done: boolean, store: () => Promise<void>): Promise<void> {
      const pending = { done, until: Number.POSITIVE_INFINITY };
      const settle = (until: number) => marks.get().get(itemId) === pending && put(itemId, { done, until });
      put(itemId, pending);
      try {
        await inTurn(itemId, store);
        settle(turns());
      } catch (error) {
        settle(-1);
        throw error;
      }
    },
  };
}

/** Whether an item is ticked, by the answer of that turn and what has been pressed since. */
export function isDone({ id, doneAt }: Pick<SharedListItem, 'id' | 'doneAt'>, marks: Marks, turn: number): boolean {
  const mark = marks.get(id);
  return mark && turn <= mark.until ? mark.done : doneAt !== null;
}
