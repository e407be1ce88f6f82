import { useFocusEffect } from 'expo-router';
import { useCallback, useEffect, useState } from 'react';
import { useAuth } from '@/account/AuthContext';
import { eachTimeOnline } from '@/backend/client/online';
import { report, reported } from '@/backend/client/report';
import { roomMembers, roomPeople } from '@/rooms/members';
import { onBeaconChange } from '@/rooms/sharing';
import { blockedUserIds } from '@/rooms/people/blocks';
import type { RoomMember, RoomPerson } from '@/rooms/room';
import { isCouple } from '@/rooms/roomKinds';
import { useRooms } from '@/rooms/RoomsContext';
import { partnerCandidates } from './partnerCandidates';

/** The couple's room as far as there is one, who is in it, and who could be asked. */
export function usePartnerChoice() {
  const { allRooms, rooms, connections, loaded, failed } = useRooms();
  const me = useAuth().session?.user.id ?? null;
  const room = allRooms.find(isCouple);
  const members = useMembers(room?.id, me);
  const [isNew, setIsNew] = useState(false); // the user makes it here, and goes on inviting
  if (loaded && !failed && !room && !isNew) setIsNew(true);
  const { people, blocked } = usePeopleAround(rooms.map(({ id }) => id).join(' '));
  return {
    room,
    partner: members?.find(({ isSelf }) => !isSelf),
    /** There is a room, but not yet who is in it. */
    loading: room !== undefined && members === null && !isNew,
    candidates: partnerCandidates(connections, people, me, blocked, members?.map(({ userId }) => userId) ?? []),
  };
}

/** Null until they are known. A read that fails finds nobody, or keeps the last ones. */
function useMembers(roomId: string | undefined, me: string | null): RoomMember[] | null {
  const [held, setHeld] = useState<{ roomId: string; members: RoomMember[] } | null>(null);
  useFocusEffect(
    useCallback(() => {
      if (!roomId || !me) return;
      let latest = 0;
      function read(id: string) {
        const mine = ++latest;
        roomMembers(id).then(
          (members) => mine === latest && setHeld({ roomId: id, members }),
          (error) => {
            report(error, 'partner.members');
            if (mine === latest) setHeld((last) => (last?.roomId === id ? last : { roomId: id, members: [] }));
          },
        );
      }
      const again = () => read(roomId);
      const releases = [eachTimeOnline(again), onBeaconChange(roomId, me, again)]; // whoever was invited may say yes
      return () => {
        releases.forEach((release) => release());
        latest = Infinity;
      };
    }, [roomId, me]),
  );
  return held && held.roomId === roomId ? held.members : null;
}

/** The people of the user's circles, and whom the user has blocked. */
function usePeopleAround(circleIds: string) {
  const [people, setPeople] = useState<RoomPerson[]>([]);
  const [blocked, setBlocked] = useState<string[]>([]);
  useEffect(() => {
    let isCurrent = true;
    const readCircle = (id: string) =>
      roomPeople(id).catch((error): RoomPerson[] => {
        report(error, 'partner.circle');
        return [];
      });
    const release = eachTimeOnline(() => {
      const reads = Promise.all(circleIds.split(' ').filter(Boolean).map(readCircle));
      void reads.then((found) => isCurrent && setPeople(found.flat()));
      blockedUserIds().then((ids) => isCurrent && setBlocked(ids), reported('partner.blocked'));
    });
    return () => {
      release();
      isCurrent = false;
    };
  }, [circleIds]);
  return { people, blocked };
}
