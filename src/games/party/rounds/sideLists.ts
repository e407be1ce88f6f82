import { report } from '@/backend/client/report';
import { createStore } from '@/store';

/** `of` names the round that the lists were read in; null before the first good read. */
export type Side<T> = { of: string | null; lists: T };

/** How long after a failed read the next one is tried, in ms. */
const PAUSES_MS = [2_000, 5_000, 15_000, 30_000];

/**
 * What a game has besides its row, as votes or lines, read again whenever the row changes. One reading is under way and
 * at most one waits, so that a room in which much happens neither floods the server nor sees nothing until it pauses.
 */
export function createSideLists<T>(first: T, where: string) {
  const shown = createStore<Side<T>>({ of: null, lists: first });
  let asked: { of: string; read: () => Promise<T> } | null = null;
  let reading: object | null = null;
  let isWaiting = false;
  let failures = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  async function load(): Promise<void> {
    if (!asked) return;
    isWaiting = reading !== null;
    if (isWaiting) return;
    clearTimeout(timer);
    const mine = (reading = {});
    const { of, read } = asked;
    try {
      const lists = await read();
      if (mine !== reading) return;
      failures = 0;
      shown.set({ of, lists });
    } catch (error) {
      report(error, where);
      if (mine !== reading) return;
      timer = setTimeout(load, PAUSES_MS[Math.min(failures++, PAUSES_MS.length - 1)]);
    }
    reading = null;
    if (isWaiting) await load();
  }

  function drop() {
    clearTimeout(timer);
    reading = null;
    isWaiting = false;
    failures = 0;
  }

  return {
    shown,
    /** Reads again, now or after the reading under way. Never fails. */
    load,
    /** Reads the lists of a round. What is on its way of another one doesn't count any more. */
    async follow(of: string, read: () => Promise<T>): Promise<void> {
      if (asked?.of !== of) drop();
      asked = { of, read };
      await load();
    },
    stop() {
      drop();
      asked = null;
    },
  };
}
