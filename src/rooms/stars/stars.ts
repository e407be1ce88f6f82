import { report, reported } from '@/backend/client/report';
import { createListeners } from '@/listeners';
import { createStore } from '@/store';
import { createTurns } from '@/turns';

type Calls = {
  list(roomId: string): Promise<{ messageId: string }[]>;
  star(roomId: string, messageId: string): Promise<void>;
  unstar(messageId: string): Promise<void>;
};

type Change = { messageId: string; isStarred: boolean };
type Ids = ReadonlySet<string>;

const changes = createListeners();

/** Has every open chat read its stars again. */
export const markStarsChanged = () => void changes.tell();

/** The starred messages of one room. A change shows at once; the backend hears of them one after the other. */
export function createStars(roomId: string | null, { list, star, unstar }: Calls) {
  const ids = createStore<Ids>(new Set());
  const inTurn = createTurns(); // reads too: an answer then holds every change that was made before it
  let known: Ids = ids.get();
  let waiting: readonly Change[] = [];

  const show = () => ids.set(waiting.reduce(changed, known));

  async function reload(): Promise<void> {
    if (!roomId) return;
    const read = async () => {
      known = new Set((await list(roomId)).map(({ messageId }) => messageId));
      show();
    };
    await inTurn(read).catch(reported('stars.read'));
  }

  async function toggle(messageId: string): Promise<void> {
    if (!roomId) return;
    const change = { messageId, isStarred: !ids.get().has(messageId) };
    waiting = [...waiting, change];
    show();
    try {
      await inTurn(() => (change.isStarred ? star(roomId, messageId) : unstar(messageId)));
      known = changed(known, change);
    } catch (error) {
      report(error, 'stars.toggle');
      void reload();
    }
    waiting = waiting.filter((other) => other !== change);
    show();
  }

  return {
    roomId,
    ids,
    reload,
    toggle,
    start() {
      void reload();
      return changes.add(reload);
    },
  };
}

function changed(ids: Ids, { messageId, isStarred }: Change): Ids {
  const next = new Set(ids);
  if (isStarred) next.add(messageId);
  else next.delete(messageId);
  return next;
}
