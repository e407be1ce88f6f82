import { reported } from '@/backend/client/report';
import { storage } from '@/platform/storage';
import type { KeyValueStorage } from '@/platform/storage.types';
import { createStore } from '@/store';
import { createTurns } from '@/turns';
import { parseHidden, pruneHidden } from '../hiddenMessages';

type Change = (ids: readonly string[]) => readonly string[];

const keyOf = (roomId: string) => `velmora.hidden.${roomId}`;

/** The messages that the user has deleted for themselves in a room, for a view of what else is there. */
export const readHidden = async (roomId: string): Promise<string[]> => parseHidden(await storage.read(keyOf(roomId)));

/** The same while the chat is open, with what the user does to it. Only this phone knows. */
export function createHiddenList(roomId: string, { read, write }: Pick<KeyValueStorage, 'read' | 'write'>) {
  const key = keyOf(roomId);
  const inTurn = createTurns();
  /** Null until the first read has ended. */
  const ids = createStore<readonly string[] | null>(null);
  let isKnown = false;
  /** What the user did while the stored list could not be read. */
  let changes: Change[] = [];

  async function load() {
    const stored = parseHidden(await read(key));
    isKnown = true;
    ids.set(changes.reduce<readonly string[]>((list, change) => change(list), stored));
    changes = [];
  }

  /** Changes what shows at once, and stores it unless what was stored before is unknown: that would be lost. */
  function change(by: Change) {
    const before = ids.get() ?? [];
    const next = by(before);
    if (next === before) return;
    ids.set(next);
    if (!isKnown) changes.push(by);
    const store = async () => {
      if (!isKnown) await load();
      await write(key, JSON.stringify(ids.get()));
    };
    void inTurn(store).catch(reported('thread.hidden.write'));
  }

  return {
    ids,
    start() {
      const settle = () => void (ids.get() ?? ids.set([]));
      void inTurn(load).catch(reported('thread.hidden.read')).then(settle);
    },
    hide: (id: string) => change((list) => (list.includes(id) ? list : [...list, id])),
    show: (id: string) => change((list) => (list.includes(id) ? list.filter((other) => other !== id) : list)),
    /** Forgets messages that are gone, once all of the room's are at hand. */
    prune: (present: ReadonlySet<string>) => isKnown && change((list) => pruneHidden(list, present)),
  };
}
