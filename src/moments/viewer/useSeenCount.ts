import { useEffect, useState } from 'react';
import { reported } from '@/backend/client/report';
import type { RoomPerson } from '@/rooms/room';
import { seeMoment } from '../board/moments';
import { momentSeenCount } from '../momentsData';
import type { Spark } from '../spark';

type Count = { id: string; seen: number; total: number };

/** Marks somebody else's moment as seen, and tells how many have seen the user's own. */
export function useSeenCount({ id }: Spark, author: RoomPerson | null) {
  const [count, setCount] = useState<Count | null>(null);
  const isMine = author?.isSelf;
  useEffect(() => {
    if (isMine === undefined) return;
    if (!isMine) return seeMoment(id);
    let isWanted = true;
    momentSeenCount(id).then((now) => isWanted && setCount(now && { id, ...now }), reported('spark.count'));
    return () => void (isWanted = false);
  }, [id, isMine]);
  return count?.id === id ? count : null;
}
