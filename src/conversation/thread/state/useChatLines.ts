import { useEffect, useState } from 'react';
import { openAccountStorage } from '@/backend/data/accountStorage';
import { eachTimeOnline } from '@/backend/client/online';
import { signMedia } from '@/backend/media/signedAddresses';
import { useCalls } from '@/calls/CallContext';
import { useTick } from '@/design/theme/useTick';
import type { Room } from '@/rooms/room';
import type { ThreadState } from '@/rooms/thread/threadState';
import { useStore } from '@/store';
import { pathsToSign } from '../../attach/attachmentLines';
import { createLines } from '../lines/threadLines';
import { useSizesRead } from '../useLoadedSize';
import { createHiddenList } from './hiddenList';
import { createSignedMedia } from './signedMedia';
import { useCallPlans, useCheckIns } from './useRoomExtras';

/** A chat's lines, with all that goes into them besides its messages. */
export function useChatLines(roomId: string, room: Room | undefined, thread: ThreadState, me: string | null) {
  const { messages, outbox, people, receipts, loading, error, served, hasOlder, online } = thread;
  const checkIns = useCheckIns(roomId, messages);
  const plans = useCallPlans(roomId, messages);
  const signed = useSigned(pathsToSign(messages));
  const hiddenList = useHiddenList(roomId);
  const hidden = useStore(hiddenList.ids);
  const blocked = useStore(useCalls().blocked);
  const [linesOf] = useState(createLines);
  const today = new Date(useTick()).setHours(0, 0, 0, 0);

  const isWhole = served && !loading && error === null && !hasOlder;
  useEffect(() => {
    if (isWhole) hiddenList.prune(new Set(messages.map(({ id }) => id)));
  }, [hiddenList, isWhole, messages]);

  const arePeopleRead = served || people.length > 0; // a chat that the user isn't in names nobody
  const areCardsKnown = checkIns.isKnown && plans.isKnown;
  const canDraw =
    useSizesRead() && hidden !== null && areCardsKnown && (arePeopleRead || error !== null || online === false);
  const lines = canDraw
    ? linesOf({
        messages,
        outbox,
        people,
        receipts,
        me,
        roomKind: room?.kind,
        isAdmin: room?.isAdmin ?? false,
        blocked,
        hidden,
        signed,
        flares: checkIns.list,
        plans: plans.list,
        today: new Date(today),
      })
    : null;
  return { lines, hiddenList, checkIns, reloadPlans: plans.reload };
}

function useHiddenList(roomId: string) {
  const [list] = useState(() => createHiddenList(roomId, openAccountStorage()));
  useEffect(() => list.start(), [list]);
  return list;
}

function useSigned(paths: readonly string[]) {
  const [media] = useState(() => createSignedMedia((path) => signMedia('media', path)));
  useEffect(() => media.start(), [media]);
  useEffect(() => eachTimeOnline(() => media.follow(paths)), [media, paths]);
  return useStore(media.urls);
}
