import { useEffect, useState } from 'react';
import { humanError } from '@/backend/client/humanError';
import { eachTimeOnline } from '@/backend/client/online';
import { report, reported } from '@/backend/client/report';
import { createCatchingUp } from '@/backend/client/retrying';
import { answerFlare, readFlares } from '@/backend/data/checkIns';
import { type Flare, flareOf } from '@/backend/models/checkIns';
import type { Message } from '@/backend/models/message';
import { clearDrawn } from '@/backend/push/pushDrawing';
import { followRows } from '@/backend/realtime/rowFeed';
import type { CallPlan } from '@/calls/callPlan';
import { roomPlans, storedPlan } from '@/calls/callPlans';
import { noteLastList, useLastList } from '@/rooms/cache/useLastList';
import { isRealRoom } from '@/rooms/realRoom';

const NONE: readonly never[] = [];

type About<Item> = {
  name: string;
  read: (roomId: string) => Promise<Item[]>;
  stored: (entry: unknown) => Item | null;
  /** Of the messages that tell of them. */
  kinds: readonly string[];
};

/**
 * A room's list that some kinds of its messages tell of. It is read for them, and again for each new one and whenever
 * `reload` asks for it. Until then it is what the phone has kept. Where that is nothing, the list is read as soon as the
 * chat opens: a card that learns later what it tells of changes its height under the reader. `isKnown` tells that the phone
 * has looked for what it has kept.
 */
function useRoomList<Item>({ name, read, stored, kinds }: About<Item>, roomId: string, messages: readonly Message[]) {
  const listName = `${name}:${roomId}`;
  const last = useLastList(listName, stored);
  const told = messages.filter(({ kind }) => kinds.includes(kind)).length;
  const [list, setList] = useState<Item[] | null>(null);
  const [asked, setAsked] = useState(0);
  useEffect(() => {
    if (last !== null || !isRealRoom(roomId)) return;
    let isFirst = true;
    const take = (found: Item[]) => {
      if (!isFirst) return;
      setList((held) => held ?? found);
      noteLastList(listName, found);
    };
    read(roomId).then(take, reported(`thread.${name}`));
    return () => void (isFirst = false);
  }, [read, roomId, last, listName, name]);
  useEffect(() => {
    if (told === 0 || !isRealRoom(roomId)) return;
    // The same list as before, unless it has changed: another one makes all of the chat's lines anew.
    const take = (found: Item[]) => {
      setList((held) => (JSON.stringify(found) === JSON.stringify(held) ? held : found));
      noteLastList(listName, found);
    };
    const reading = createCatchingUp(() => read(roomId), take, `thread.${name}`);
    const release = eachTimeOnline(reading.read);
    return () => {
      reading.stop();
      release();
    };
  }, [read, roomId, told, asked, listName, name]);
  return { list: list ?? last ?? NONE, isKnown: last !== undefined, reload: () => setAsked((count) => count + 1) };
}

const CHECK_INS: About<Flare> = {
  name: 'flares',
  read: readFlares,
  stored(entry) {
    const flare: { readonly [Field in keyof Flare]?: unknown } = Object(entry);
    return flareOf({
      id: flare.id,
      kind: flare.kind,
      from_member: flare.fromMember,
      to_member: flare.toMember,
      answer: flare.answer,
      answered_at: flare.answeredAt,
      created_at: flare.createdAt,
    });
  },
  kinds: ['flare'],
};

const PLANS: About<CallPlan> = { name: 'plans', read: roomPlans, stored: storedPlan, kinds: ['card', 'system'] };

/** The room's check-ins. Whoever asked sees the answer at once. */
export function useCheckIns(roomId: string, messages: readonly Message[]) {
  const checkIns = useRoomList(CHECK_INS, roomId, messages);
  const [reload] = useState(() => checkIns.reload);
  useEffect(() => {
    if (!isRealRoom(roomId)) return;
    return followRows({
      name: `flares:${roomId}`,
      table: 'flares',
      changes: ['UPDATE'],
      filter: `constellation_id=eq.${roomId}`,
      onRow: reload,
      onGap: reload,
      onJoin: reload,
    });
  }, [roomId, reload]);

  /** Answers why that failed, if it did. */
  async function answer(flareId: string, kind: string, words: string): Promise<string | null> {
    try {
      await answerFlare(flareId, kind, words);
      reload();
      await clearDrawn(`checkin-${flareId}`);
      return null;
    } catch (error) {
      report(error, 'thread.flare.answer');
      return humanError(error, "Your answer didn't send. Try again.");
    }
  }
  return { list: checkIns.list, isKnown: checkIns.isKnown, answer };
}

/** The room's planned calls. An answer to one comes as a line that the app has written. */
export const useCallPlans = (roomId: string, messages: readonly Message[]) => useRoomList(PLANS, roomId, messages);
