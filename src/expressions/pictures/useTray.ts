/*
 * Holds the tray's stickers for the screen, along with how far reading has come and the last
 * problem in words for the user. `read` fetches them once, while `add` and `remove` keep the list
 * in step without reading it again.
 */
import { useState } from 'react';
import { humanError } from '@/backend/client/humanError';
import { report } from '@/backend/client/report';
import { listTray, removeFromTray, type TrayItem } from './tray';

/** The user's own stickers, as long as they are looked at. */
export function useTray() {
  const [items, setItems] = useState<readonly TrayItem[]>([]);
  const [status, setStatus] = useState<'unread' | 'loading' | 'loaded'>('unread');
  const [problem, setProblem] = useState<string | null>(null);

  function failed(error: unknown, where: string, fallback: string) {
    // The error itself is reported; the user gets only what `humanError` makes of it.
    report(error, where);
    setProblem(humanError(error, fallback));
  }

  return {
    items,
    status,
    problem,
    /** Reads them, the first time. */
    async read() {
      if (status !== 'unread') return;
      setStatus('loading');
      try {
        // `add` may run during this wait. If C was added and B, A come back, the list becomes C,
        // B, A; if C comes back too, it is dropped from the front part and not shown twice.
        const stored = await listTray();
        // One that was made meanwhile may be missing among them.
        setItems((made) => [...made.filter(({ id }) => !stored.some((item) => item.id === id)), ...stored]);
      } catch (error) {
        failed(error, 'stickers.tray', "Your stickers didn't load. Try again.");
      }
      setStatus('loaded');
    },
    // Put in front, as `listTray` has the newest first. It only changes the list, so the item must
    // be stored already.
    add: (item: TrayItem) => setItems((known) => [item, ...known]),
    async remove(item: TrayItem) {
      try {
        await removeFromTray(item);
        // Only after the backend has removed it, so a sticker stays in view when that fails.
        setItems((known) => known.filter(({ id }) => id !== item.id));
      } catch (error) {
        failed(error, 'stickers.remove', "That sticker wasn't removed. Try again.");
      }
    },
  };
}
