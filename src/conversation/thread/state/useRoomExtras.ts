import { useEffect, useState } from 'react';
import { report, reported } from '@/backend/client/report';
import { answerFlare, readFlares } from '@/backend/data/checkIns';
import { clearDrawn } from '@/backend/push/pushDrawing';
import { followRows } from '@/backend/realtime/rowFeed';
import type { CallPlan } from '@/calls/callPlan';
import { roomPlans } from '@/calls/callPlans';
import { isRealRoom } from '@/rooms/realRoom';

/** A room's list, read again whenever `messages` or the count that `reload` moves changes. */
function useRoomList<Item>(read: (roomId: string) => Promise<Item[]>, roomId: string, messages: number, where: string) {
  const [list, setList] = useState<Item[]>([]);
  const [asked, setAsked] = useState(0);
  useEffect(() => {
    if (!isRealRoom(roomId)) return;
    let isCurrent = true;
    // The same list as before, unless it has changed: another one makes all of the chat's lines anew.
    const take = (found: Item[]) => setList((held) => (JSON.stringify(found) === JSON.stringify(held) ? held : found));
    read(roomId).then((found) => isCurrent && take(found), reported(where));
    return () => void (isCurrent = false);
  }, [read, roomId, messages, asked, where]);
  return { list, reload: () => setAsked((count) => count + 1) };
}

/** The room's check-ins. Whoever asked sees the answer at once. */
export function useCheckIns(roomId: string, messages: number) {
  const checkIns = useRoomList(readFlares, roomId, messages, 'thread.flares');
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

  async function answer(flareId: string, kind: string, words: string) {
    try {
      await answerFlare(flareId, kind, words);
      reload();
      await clearDrawn(`checkin-${flareId}`);
    } catch (error) {
      report(error, 'thread.flare.answer');
    }
  }
  return { list: checkIns.list, answer };
}

export const useCallPlans = (roomId: string, messages: number): { list: CallPlan[]; reload: () => void } =>
  useRoomList(roomPlans, roomId, messages, 'thread.plans');
