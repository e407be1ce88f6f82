import { onBackOnline } from '@/backend/client/online';
import { report } from '@/backend/client/report';
import { whileInFront } from '@/rooms/whileInFront';
import { createStore } from '@/store';

const REFRESH_MS = 8000;

/** What waits for an answer, read every few seconds for as long as a screen shows it. Null before the first read. */
export function createFreshList<T>(read: () => Promise<T[]>, where: string) {
  const list = createStore<T[] | null>(null);
  let asked = 0;
  let shown = 0;

  async function load(): Promise<void> {
    const mine = ++asked;
    try {
      const rows = await read();
      if (mine < shown) return; // a slow answer must not undo a newer one
      shown = mine;
      list.set(rows);
    } catch (error) {
      report(error, where);
      if (mine >= shown) list.set(list.get() ?? []);
    }
  }

  return {
    list,
    load,
    start(): () => void {
      const again = () => void load();
      again();
      const releases = [whileInFront(REFRESH_MS, again), onBackOnline(again)];
      return () => {
        releases.forEach((release) => release());
        shown = asked + 1; // what is still under way comes too late
      };
    },
  };
}
