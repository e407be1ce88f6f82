import { errorKind } from '@/backend/client/humanError';
import { report } from '@/backend/client/report';
import { idOf, listOf } from '@/backend/models/fields';

export type MarkCalls = {
  mark(roomId: string, messageId: string): Promise<void>;
  /** What the phone has kept under a name, as it is stored. */
  load(name: string): Promise<unknown>;
  save(name: string, value: unknown): Promise<void>;
};

const KEPT = 'readMarks';

type Mark = { messageId: string; isUnderWay: boolean };

/**
 * Tells the backend up to where rooms were read. What can't be told for want of a connection is kept, also over a
 * restart: the newest mark of each room. `onSettled` hears when a room has none left to tell.
 */
export function createReadMarks({ mark, load, save }: MarkCalls, onSettled: (roomId: string) => void) {
  const marks = new Map<string, Mark>();
  let isAnySaved = false;

  async function tell(roomId: string, told: Mark) {
    told.isUnderWay = true;
    let waits = false;
    try {
      await mark(roomId, told.messageId);
    } catch (error) {
      waits = errorKind(error) === 'offline';
      if (!waits) report(error, 'unread.mark');
    }
    told.isUnderWay = false;
    if (marks.get(roomId) !== told) return; // the user has read on since
    if (!waits) marks.delete(roomId);
    if (waits || isAnySaved) keep();
    if (!waits) onSettled(roomId);
  }

  function keep() {
    isAnySaved = marks.size > 0;
    const list = [...marks].map(([roomId, { messageId }]) => [roomId, messageId]);
    void save(KEPT, list);
  }

  return {
    add(roomId: string, messageId: string) {
      const added = { messageId, isUnderWay: false };
      marks.set(roomId, added);
      void tell(roomId, added);
    },
    /** Tells again what waits. */
    retry() {
      for (const [roomId, kept] of marks) if (!kept.isUnderWay) void tell(roomId, kept);
    },
    /** The marks that an earlier run has left, of rooms that were not read anew since. */
    async left(): Promise<[roomId: string, messageId: string][]> {
      const stored = listOf(await load(KEPT)).map((entry) => listOf(entry).map(idOf));
      isAnySaved ||= stored.length > 0;
      return stored.flatMap(([roomId, messageId]) =>
        roomId && messageId && !marks.has(roomId) ? [[roomId, messageId]] : [],
      );
    },
  };
}
