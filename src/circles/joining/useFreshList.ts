import { useFocusEffect } from 'expo-router';
import { useState } from 'react';
import { type Invitation, myInvitations } from '@/couples/invitations';
import { useStore } from '@/store';
import { createFreshList } from '../freshList';
import { type JoinRequest, joinRequestsToMe } from '../joinRequests';

/** `list` is null before the first read, and empty when that one failed: `isUnread` then. */
type Fresh<T> = { list: T[] | null; isUnread: boolean; load(): Promise<void> };

/** The invitations that wait for the user's answer. */
export const useMyInvitations = (): Fresh<Invitation> => useFreshList(myInvitations, 'invitationCards.read');

/** The requests that the user may answer: all of them, those for one room, or a single one. */
export function useJoinRequests(roomId?: string, only?: string): Fresh<JoinRequest> {
  const { list, ...fresh } = useFreshList(joinRequestsToMe, 'joinRequests.read');
  const isAsked = ({ id, constellationId }: JoinRequest) =>
    (roomId === undefined || constellationId === roomId) && (only === undefined || id === only);
  return { ...fresh, list: list?.filter(isAsked) ?? null };
}

function useFreshList<T>(read: () => Promise<T[]>, where: string): Fresh<T> {
  const [fresh] = useState(() => createFreshList(read, where));
  useFocusEffect(fresh.start);
  const { list, failed } = useStore(fresh.state);
  const isUnread = failed && !list;
  return { list: isUnread ? [] : list, isUnread, load: fresh.load };
}
