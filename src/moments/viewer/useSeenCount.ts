/*
 * Runs one effect with two branches, chosen by whether the author is the user. The count branch
 * asks again each time the device is online and stores the answer together with its moment's id.
 */
import { useEffect, useState } from 'react';
import { eachTimeOnline } from '@/backend/client/online';
import { reported } from '@/backend/client/report';
import type { RoomPerson } from '@/rooms/room';
import { seeMoment } from '../board/moments';
import { momentSeenCount } from '../momentsData';
import type { Spark } from '../spark';

type Count = { id: string; seen: number; total: number };

/** Marks somebody else's moment as seen, and tells how many have seen the user's own. */
export function useSeenCount({ id }: Spark, author: RoomPerson | null) {
  const [count, setCount] = useState<Count | null>(null);
  // Undefined while the author is null, and then the effect neither marks nor counts.
  const isMine = author?.isSelf;
  useEffect(() => {
    if (isMine === undefined) return;
    if (!isMine) return seeMoment(id);
    // Cleanup turns this off, so an answer that arrives late for an earlier moment is dropped.
    let isWanted = true;
    const take = (now: Omit<Count, 'id'> | null) => isWanted && setCount(now && { id, ...now });
    const release = eachTimeOnline(() => momentSeenCount(id).then(take, reported('spark.count')));
    return () => {
      isWanted = false;
      release();
    };
  }, [id, isMine]);
  // After a switch to another moment the held count still belongs to the previous one, so null is
  // returned until the new answer is in.
  return count?.id === id ? count : null;
}
