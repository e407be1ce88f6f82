/*
 * Turns tapped notifications into navigation. A message tap that names a plan goes to the plan
 * handler, which is kept up to date with the user, the rooms and joinPlan; other taps are mapped
 * to a screen and opened, or ignored if they have none.
 */
import type { Href } from 'expo-router';
import { useEffect, useState } from 'react';
import { useAuth } from '@/account/AuthContext';
import type { PushTap } from '@/backend/models/push';
import { usePushTaps } from '@/backend/push/pushTaps';
import { useCalls } from '@/calls/CallContext';
import { isCouple } from '@/rooms/roomKinds';
import { useRoomStores } from '@/rooms/RoomsContext';
import { useStore } from '@/store';
import { useGoTo } from '@/ui/flows/useGoTo';
import { createPlanTap } from './planTap';
import { inOwnRoom, screenOf } from './tapRoutes';

/** Hardly a start needs it. */
const planById = async (roomId: string, planId: string) => (await import('@/calls/callPlans')).planById(roomId, planId);

/** Opens what tapped notifications ask for. Draws nothing. */
export function PushTaps() {
  const goTo = useGoTo();
  const { status, session } = useAuth();
  const rooms = useRoomStores().allRooms;
  const allRooms = useStore(rooms);
  const { joinPlan } = useCalls();
  // The plan handler keeps the open of the first render for good. Reading the rooms from the store
  // at the tap, not from allRooms, keeps that old function from working with an old list.
  const open = (screen: Href) => goTo(inOwnRoom(screen, rooms.get().find(isCouple)?.id));
  const [plans] = useState(() => createPlanTap({ planById, open }));
  const userId = status === 'signed-out' ? null : (session?.user.id ?? null);
  useEffect(() => {
    // While the status is loading, a missing user isn't known to be signed out, so nothing is
    // passed on yet.
    if (status !== 'loading') plans.follow({ userId, roomIds: allRooms.map(({ id }) => id), joinPlan });
  }, [plans, status, userId, allRooms, joinPlan]);
  usePushTaps((tap: PushTap) => {
    if (tap.kind === 'message' && tap.plan) return plans.tap({ roomId: tap.roomId, planId: tap.plan });
    const screen = screenOf(tap);
    if (screen) open(screen);
  });
  return null;
}
