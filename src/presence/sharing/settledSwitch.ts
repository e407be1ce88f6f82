import { createStore } from '@/store';
import { createTurns } from '@/turns';

/**
 * What the user sets with switches, shown as they have just put them however slow the line is. Writes of one setting go
 * one after the other, so that the last press decides. One that fails takes back only its own change. An answer that was
 * on its way while something was written may be older than that, and is asked for again.
 */
export function createSettledSwitch<T>(first: T, read: () => Promise<T>) {
  const shown = createStore(first);
  /** As far as the backend has answered. */
  let known = first;
  const changes = new Set<{ lay: (value: T) => T }>();
  const turns = new Map<string, ReturnType<typeof createTurns>>();
  let latest = 0;
  let written = 0;

  const show = () => shown.set(Array.from(changes).reduce((value, { lay }) => lay(value), known));

  return {
    shown,

    async refresh(): Promise<void> {
      const mine = ++latest;
      for (;;) {
        const before = written;
        const found = await read();
        if (mine !== latest) return;
        if (before !== written) continue;
        known = found;
        return show();
      }
    },

    /**
     * Lays a change over what is shown, and writes it when it is its setting's turn. Fails as the write does. A write of
     * everything at once asks `whole` for what the backend then has with it.
     */
    change(setting: string, lay: (value: T) => T, write: (whole: () => T) => Promise<void>): Promise<void> {
      const change = { lay };
      changes.add(change);
      show();
      const inTurn = turns.get(setting) ?? createTurns();
      turns.set(setting, inTurn);
      return inTurn(async () => {
        try {
          await write(() => lay(known));
          known = lay(known);
        } finally {
          written++;
          changes.delete(change);
          show();
        }
      });
    },
  };
}
