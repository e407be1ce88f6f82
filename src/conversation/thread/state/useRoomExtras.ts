import { useEffect, useState } from 'react';
import { humanError } from '@/backend/client/humanError';
import { eachTimeOnline } from '@/backend/client/online';
import { report } from '@/backend/client/report';
import { createCatchingUp } from '@/backend/client/retrying';
import { answerFlare, readFlares } from '@/backend/data/checkIns';
import type { Message } from '@/backend/models/message';
import { clearDrawn } from '@/backend/push/pushDrawing';
import { followRows } from '@/backend/realtime/rowFeed';
import type { CallPlan } from '@/calls/callPlan';
import { roomPlans } from '@/calls/callPlans';
import { isRealRoom } from '@/rooms/realRoom';

/**
 * A room's list that some kinds of its messages tell of. It is read for them, and again for each new one and whenever
 * `reload` asks for it.
 */
function useRoomList<Item>(
  read: (roomId: string) => Promise<Item[]>,
  roomId: string,
  messages: readonly Message[],
  kinds: readonly string[],
  where: string,
) {
  const told = messages.filter(({ kind }) => kinds.includes(kind)).length;
  const [list, setList] = useState<Item[]>([]);
  const [asked, setAsked] = useState(0);
  useEffect(() => {
    if (told === 0 || !isRealRoom(roomId)) return;
    // The same list as before, unless it has changed: another one makes all of the chat's lines anew.
    const take = (found: Item[]) => setList((held) => (JSON.stringify(found) === JSON.stringify(held) ? held : found));
    const reading = createCatchingUp(() => read(roomId), take, where);
    const release = eachTimeOnline(reading.read);
    return () => {
      reading.stop();
      release();
    };
  }, [read, roomId, told, asked, where]);
  return { list, reload: () => setAsked((count) => count + 1) };
}

/** The room's check-ins. Whoever asked sees the answer at once. */
export function useCheckIns(roomId: string, messages: readonly Message[]) {
  const checkIns = useRoomList(readFlares, roomId, messages, ['flare'], 'thread.flares');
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
  return { list: checkIns.list, answer };
}

/** The room's planned calls. An answer to one comes as a line that the app has written. */
export const useCallPlans = (roomId: string, messages: readonly Message[]): { list: CallPlan[]; reload: () => void } =>
  useRoomList(roomPlans, roomId, messages, ['card', 'system'], 'thread.plans');
