import { router } from 'expo-router';
import type { CallPlan } from '@/calls/callPlan';

/** Opens the place where a planned call, or an evening of watching, happens. */
export const openPlan = ({ kind, roomId }: CallPlan): void =>
  router.navigate(kind === 'watch' ? `/watch/${roomId}` : `/thread/${roomId}`);
