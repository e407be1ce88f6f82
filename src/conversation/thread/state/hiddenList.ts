import { reported } from '@/backend/client/report';
import type { KeyValueStorage } from '@/platform/kept/storage.types';
import { hiddenByRoom, hiddenKeyOf, noteHidden, parseHidden, pruneHidden } from '@/rooms/hiddenMessages';
import { createStore } from '@/store';
import { createTurns } from '@/turns';

type Change = (ids: readonly string[]) => readonly string[];

/** The messages that the user deletes for themselves while the chat is open. Only this phone knows. */
export function createHiddenList(roomId: string, { read, write }: Pick<KeyValueStorage, 'read' | 'write'>) {
  const key = hiddenKeyOf(roomId);
  const inTurn = createTurns();
  /** Null until the first read has ended. */
  const ids = createStore<readonly string[] | null>(null);
  let isKnown = false;
  /** What the user did while the stored list could not be read. */
  let changes: Change[] = [];
  ids.subscribe(() => isKnown && noteHidden([roomId, ids.get() ?? []]));

  async function load() {
    const stored = parseHidden(await read(key));
    isKnown = true;
    const latest = hiddenByRoom.get().get(roomId) ?? stored; // what is hidden in the same chat may not be stored yet
    ids.set(changes.reduce((list, change) => change(list), latest));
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
    start(): () => void {
      const settle = () => void (ids.get() ?? ids.set([]));
      void inTurn(load).catch(reported('thread.hidden.read')).then(settle);
      // The same chat may lie open over this one, as from a starred message of it.
      return hiddenByRoom.subscribe(() => {
        const noted = hiddenByRoom.get().get(roomId);
        if (isKnown && noted) ids.set(noted);
      });
    },
    hide: (id: string) => change((list) => (list.includes(id) ? list : [...list, id])),
    show: (id: string) => change((list) => (list.includes(id) ? list.filter((other) => other !== id) : list)),
    /** Forgets messages that are gone, once all of the room's are at hand. */
    prune: (present: ReadonlySet<string>) => isKnown && change((list) => pruneHidden(list, present)),
  };
}
