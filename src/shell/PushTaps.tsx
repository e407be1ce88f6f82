import { useRouter } from 'expo-router';
import { useEffect, useState } from 'react';
import { useAuth } from '@/account/AuthContext';
import type { PushTap } from '@/backend/models/push';
import { usePushTaps } from '@/backend/push/pushTaps';
import { useCalls } from '@/calls/CallContext';
import { planById } from '@/calls/callPlans';
import { useRoomStores } from '@/rooms/RoomsContext';
import { useStore } from '@/store';
import { createPlanTap } from './planTap';
import { screenOf } from './tapRoutes';

/** Opens what tapped notifications ask for. Draws nothing. */
export function PushTaps() {
  const router = useRouter();
  const { status, session } = useAuth();
  const allRooms = useStore(useRoomStores().allRooms);
  const { joinPlan } = useCalls();
  const [plans] = useState(() => createPlanTap({ planById, open: router.navigate }));
  const userId = status === 'signed-out' ? null : (session?.user.id ?? null);
  useEffect(() => {
    if (status !== 'loading') plans.follow({ userId, roomIds: allRooms.map(({ id }) => id), joinPlan });
  }, [plans, status, userId, allRooms, joinPlan]);
  usePushTaps((tap: PushTap) => {
    if (tap.kind === 'message' && tap.plan) return plans.tap({ roomId: tap.roomId, planId: tap.plan });
    const screen = screenOf(tap);
    if (screen) router.navigate(screen);
  });
  return null;
}
