import { useFocusEffect } from 'expo-router';
import { useState } from 'react';
import { type Invitation, myInvitations } from '@/couples/invitations';
import { useStore } from '@/store';
import { type JoinRequest, joinRequestsToMe } from '../joinRequests';
import { createFreshList } from './freshList';

type Fresh<T> = { list: T[] | null; load(): Promise<void> };

/** The invitations that wait for the user's answer. */
export const useMyInvitations = (): Fresh<Invitation> => useFreshList(myInvitations, 'invitationCards.read');

/** The requests that the user may answer: all of them, those for one room, or a single one. */
export function useJoinRequests(roomId?: string, only?: string): Fresh<JoinRequest> {
  const { list, load } = useFreshList(joinRequestsToMe, 'joinRequests.read');
  const isAsked = ({ id, constellationId }: JoinRequest) =>
    (roomId === undefined || constellationId === roomId) && (only === undefined || id === only);
  return { list: list?.filter(isAsked) ?? null, load };
}

function useFreshList<T>(read: () => Promise<T[]>, where: string): Fresh<T> {
  const [fresh] = useState(() => createFreshList(read, where));
  useFocusEffect(fresh.start);
  return { list: useStore(fresh.list), load: fresh.load };
}
