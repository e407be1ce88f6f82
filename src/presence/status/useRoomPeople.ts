import { useEffect, useState } from 'react';
import { report } from '@/backend/client/report';
import { roomPeople } from '@/rooms/members';
import type { RoomPerson } from '@/rooms/room';

type Read = { roomId: string | null; people: RoomPerson[]; error: string | null };

const NOBODY: RoomPerson[] = [];

/** The people of a room other than the user. */
export function useRoomPeople(roomId: string | null) {
  const [read, setRead] = useState<Read>({ roomId: null, people: NOBODY, error: null });
  useEffect(() => {
    if (!roomId) return;
    let isCurrent = true;
    const keep = (outcome: Partial<Read>) => isCurrent && setRead({ roomId, people: NOBODY, error: null, ...outcome });
    roomPeople(roomId).then(
      (people) => keep({ people: people.filter((person) => !person.isSelf) }),
      (error: unknown) => {
        report(error, 'recipients.people');
        keep({ error: "We couldn't load the people in this circle. Try again." });
      },
    );
    return () => void (isCurrent = false);
  }, [roomId]);

  // What was read of another room says nothing about this one.
  const isRead = read.roomId === roomId;
  return {
    people: isRead ? read.people : NOBODY,
    error: isRead ? read.error : null,
    loading: roomId !== null && !isRead,
  };
}
