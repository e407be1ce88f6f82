/*
 * Gathers what `personView` needs to judge anybody: connections and rooms from the shared stores,
 * blocked people and the partner from the backend. The latter two are loaded here and read again
 * through `eachTimeOnline`. The hook gives back a function, so one set of data serves a whole list
 * of people.
 */
import { useEffect, useState } from 'react';
import { eachTimeOnline } from '@/backend/client/online';
import { reported } from '@/backend/client/report';
import { roomMembers } from '@/rooms/members';
import type { RoomMember } from '@/rooms/room';
import { isCouple } from '@/rooms/roomKinds';
import { useRoomStores } from '@/rooms/RoomsContext';
import { useStore } from '@/store';
import { blockedUserIds } from '@/rooms/people/blocks';
import { type Partner, type PersonView, personView } from '../personView';

/** Tells of anybody what they are to the user, and what the user can do with them next. */
export function usePersonViews(): (userId: string, isSelf: boolean) => PersonView {
  const rooms = useRoomStores();
  const connections = useStore(rooms.connections);
  const blocked = useBlocked();
  const partner = usePartner(useStore(rooms.allRooms).find(isCouple)?.id);
  return (userId, isSelf) => personView({ userId, isSelf, connections, blocked, partner });
}

function useBlocked(): readonly string[] {
  // Until the first answer nobody counts as blocked. A failed read is reported and leaves the
  // earlier list in place.
  const [blocked, setBlocked] = useState<readonly string[]>([]);
  useEffect(() => eachTimeOnline(() => blockedUserIds().then(setBlocked, reported('personActions.blocks'))), []);
  return blocked;
}

function usePartner(coupleRoomId: string | undefined): Partner | null {
  const [partner, setPartner] = useState<Partner | null>(null);
  useEffect(() => {
    // The old partner stays in the state when the couple room goes; the comparison at the end
    // hides them.
    if (coupleRoomId === undefined) return;
    // An answer may arrive after the room has changed or the component has gone; the cleanup turns
    // this off, so that `take` drops it.
    let isWanted = true;
    const take = (members: readonly RoomMember[]) => {
      const other = members.find(({ isSelf }) => !isSelf);
      // Null while the user is alone in the room. The room's id is kept along with the partner, to
      // tell later which room the answer belongs to.
      if (isWanted) setPartner(other ? { userId: other.userId, roomId: coupleRoomId } : null);
    };
    const release = eachTimeOnline(() => roomMembers(coupleRoomId).then(take, reported('personActions.partner')));
    return () => {
      isWanted = false;
      release();
    };
  }, [coupleRoomId]);
  return partner?.roomId === coupleRoomId ? partner : null; // that of an earlier room is none any more
}
