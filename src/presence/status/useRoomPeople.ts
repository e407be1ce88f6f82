import { useEffect, useState } from 'react';
import { eachTimeOnline } from '@/backend/client/online';
import { report } from '@/backend/client/report';
import { roomPeople } from '@/rooms/members';
import type { RoomPerson } from '@/rooms/room';

type Read = { roomId: string | null; people: RoomPerson[]; error: string | null };

const NOBODY: RoomPerson[] = [];

/** The people of a room other than the user. What couldn't be read without a connection is read once there is one. */
export function useRoomPeople(roomId: string | null) {
  const [read, setRead] = useState<Read>({ roomId: null, people: NOBODY, error: null });
  useEffect(() => {
    if (!roomId) return;
    let isWanted = true;
    async function look(id: string) {
      if (!isWanted) return;
      try {
        const people = await roomPeople(id);
        if (isWanted) setRead({ roomId: id, people: people.filter((person) => !person.isSelf), error: null });
        isWanted = false;
      } catch (error) {
        report(error, 'recipients.people');
        const sentence = "We couldn't load the people in this circle. Try again.";
        if (isWanted) setRead({ roomId: id, people: NOBODY, error: sentence });
      }
    }
    const release = eachTimeOnline(() => look(roomId));
    return () => {
      isWanted = false;
      release();
    };
  }, [roomId]);

  // What was read of another room says nothing about this one.
  const isRead = read.roomId === roomId;
  return {
    people: isRead ? read.people : NOBODY,
    error: isRead ? read.error : null,
    loading: roomId !== null && !isRead,
  };
}
