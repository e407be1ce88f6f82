/*
 * Holds the couple room's state for everything below it. The first couple room in the list gives
 * an id, or null, from which `createCoupleRoom` makes a holder that reads members and colour into
 * a store. Each render folds that store and the flags of the room list into one context value. The
 * holder does nothing until the effect starts it, and the effect's cleanup ends it when it is
 * replaced or the provider unmounts.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { useAuth } from '@/account/AuthContext';
import { currentStay } from '@/backend/data/owner';
import { privateLine } from '@/backend/realtime/privateLine';
import { inboxTopic, ROOMS_TOPIC } from '@/backend/realtime/topics';
import { peopleOf, readCachedList } from '@/rooms/cache/messageCache';
import { roomMembers } from '@/rooms/members';
import { isCouple } from '@/rooms/roomKinds';
import { useRoomStores } from '@/rooms/RoomsContext';
import { keptPeople } from '@/rooms/thread/people';
import { useStore } from '@/store';
import { onCoupleAccent, readCoupleAccent } from '../data/accent';
import { CoupleContext, type CouplePhase } from './CoupleContext';
import { createCoupleRoom, phaseOf } from './coupleRoom';

/** Finds the user's couple room and tells everything inside who is in it and which colour it has. */
export function CoupleProvider({ children }: { children: ReactNode }) {
  const { session, profile } = useAuth();
  const rooms = useRoomStores();
  const room = useStore(rooms.allRooms).find(isCouple) ?? null;
  const loaded = useStore(rooms.loaded);
  const failed = useStore(rooms.failed);
  const me = session?.user.id ?? null;
  const begin = () =>
    createCoupleRoom(room?.id ?? null, {
      members: roomMembers,
      kept: peopleOfChat,
      accent: readCoupleAccent,
      onAccent: onCoupleAccent,
      onMembers: (listener) => privateLine(inboxTopic(ROOMS_TOPIC, me ?? ''), 'rooms_changed', listener).close,
      onGone: () => void rooms.refresh(),
    });
  const [couple, setCouple] = useState(begin);
  // Replaced during render, so React renders again before the children can see the old room's
  // members. Going from room `a` to `b`, the ids differ once; the new holder carries `b`, and the
  // next pass matches.
  if (couple.roomId !== (room?.id ?? null)) setCouple(begin());
  useEffect(() => couple.start(), [couple]);
  const held = useStore(couple.state);

  // A failure outranks a loaded list: `none`, which leads to the offer of a new room, must not be
  // claimed while one stands.
  const phaseWithout: CouplePhase = failed ? 'error' : loaded ? 'none' : 'loading';
  const phase = room ? phaseOf(held) : phaseWithout;
  const roomsError = phaseWithout === 'error' ? new Error('rooms') : null;
  return (
    <CoupleContext
      value={{
        phase,
        room,
        me,
        myName: profile?.display_name || 'You',
        partner: held.members?.find(({ isSelf }) => !isSelf) ?? null,
        accent: held.accent,
        loading: phase === 'loading',
        error: phase === 'error' ? (held.error ?? roomsError) : null,
        // Without a room there are no members to read, so only a list that failed is asked for
        // again.
        reload: () => void (room ? couple.reload() : failed && rooms.refresh()),
      }}
    >
      {children}
    </CoupleContext>
  );
}

/** As the couple's chat has kept them. */
async function peopleOfChat(roomId: string) {
  const { userId } = currentStay();
  return userId ? keptPeople(await readCachedList(userId, peopleOf(roomId))) : [];
}
