/*
 * Holds the state behind the schedule form: who is invited, and how the sending goes.
 * `useInvitees` reads the members of a room and keeps who is picked; its `invitees` have the form
 * that a wish for `useSending` needs. A failed read is only reported and tried again later, while
 * a failed sending is also put into words for the user.
 */
import { useEffect, useState } from 'react';
import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { eachTimeOnline } from '@/backend/client/online';
import { report } from '@/backend/client/report';
import { createIds } from '@/backend/data/storeOnce';
import { roomMembers } from '@/rooms/members';
import type { Room, RoomMember } from '@/rooms/room';
import type { CallPlan } from '../callPlan';
import { answerPlan, schedule } from '../callPlans';
import { tooLate } from './planRules';

/**
 * The room is kept with its members, so that a read for a former room can be told apart.
 */
type Read = { roomId: string; members: RoomMember[]; picked: string[] };

/** The others in a room, all picked at first. Nobody while they aren't known. */
export function useInvitees(roomId: string) {
  const [read, setRead] = useState<Read>({ roomId, members: [], picked: [] });
  useEffect(() => {
    // Turns false after the first read that succeeds, and when the room changes or the form goes
    // away, so a late answer changes nothing.
    let isWanted = true;
    const release = eachTimeOnline(async () => {
      if (!isWanted) return; // another read would undo what was picked
      try {
        const members = (await roomMembers(roomId)).filter(({ isSelf }) => !isSelf);
        if (isWanted) setRead({ roomId, members, picked: members.map(({ userId }) => userId) });
        isWanted = false;
      } catch (error) {
        // `isWanted` stays true here, so the next time online tries again.
        report(error, 'schedule.members');
      }
    });
    return () => {
      isWanted = false;
      release();
    };
  }, [roomId]);
  // Just after a change of room the state still holds the former one's people, who must not be
  // offered. Note that `invitees` is empty both when all are picked and when none are, so the
  // caller has to bar sending when `picked` is empty.
  const { members, picked }: Read = read.roomId === roomId ? read : { roomId, members: [], picked: [] };
  return {
    members,
    picked,
    /** As a plan keeps them: everybody is an empty list. */
    invitees: picked.length < members.length ? picked : [],
    toggle(userId: string) {
      const others = picked.filter((id) => id !== userId);
      setRead({ roomId, members, picked: others.length < picked.length ? others : [...picked, userId] });
    },
  };
}

type Wish = Pick<CallPlan, 'startsAt' | 'kind' | 'ringEveryone' | 'weekly' | 'invitees'>;

/** Sends a plan, or another time for the plan `counter`. `onSent` follows only when that went well. */
export function useSending(room: Room, counter: string | null, onSent: () => void) {
  const [isBusy, setBusy] = useState(false);
  const [error, setError] = useFailure();
  // Made once for the life of the form. The room and the wish serve as the key, so trying the same
  // wish again can be told from sending a different one.
  const [withId] = useState(createIds);

  async function send(wish: Wish) {
    if (isBusy) return;
    setBusy(true);
    setError(null);
    try {
      const refusal = counter
        ? tooLate('counter', await answerPlan(counter, 'counter', wish.startsAt))
        : (await withId(JSON.stringify([room.id, wish]), (id) => schedule({ id, roomId: room.id, ...wish })), null);
      // Leaves `isBusy` true on purpose of the flow: once a plan went out, another press sends
      // nothing.
      if (refusal === null) return onSent();
      setError(refusal);
    } catch (failure) {
      report(failure, counter ? 'schedule.counter' : 'schedule.send');
      const what = counter
        ? "Your suggestion didn't go through. Nothing changed. Try again."
        : "Your call plan didn't save. Nothing was sent. Try again.";
      setError(humanError(failure, what));
    }
    setBusy(false);
  }
  return { send, isBusy, error };
}
