import type { Href } from 'expo-router';
import { report } from '@/backend/client/report';
import type { CallContextValue } from '@/calls/CallContext';
import type { CallPlan } from '@/calls/callPlan';
import { threadOf, watchOf } from './tapRoutes';

type PlanTap = { roomId: string; planId: string };

type Now = {
  /** Who is signed in; nobody is null. */
  userId: string | null;
  roomIds: readonly string[];
  joinPlan: CallContextValue['joinPlan'];
};

type Parts = {
  planById: (roomId: string, planId: string) => Promise<CallPlan | null>;
  open: (screen: Href) => void;
};

/** Joins the call whose plan was tapped last, once its room is known: only who tapped it, and nobody after them. */
export function createPlanTap({ planById, open }: Parts) {
  let now: Now | null = null;
  let waiting: (PlanTap & { userId?: string }) | null = null;

  function look() {
    if (!now || !waiting) return;
    const { userId, roomIds, joinPlan } = now;
    if (!userId || (waiting.userId ?? userId) !== userId) {
      waiting = null;
      return;
    }
    waiting.userId = userId;
    if (!roomIds.includes(waiting.roomId)) return;
    const tap = waiting;
    waiting = null;
    void join(tap, userId, joinPlan);
  }

  async function join({ roomId, planId }: PlanTap, userId: string, joinPlan: Now['joinPlan']) {
    const isGone = () => now?.userId !== userId;
    try {
      const plan = await planById(roomId, planId);
      if (isGone()) return;
      if (plan?.kind === 'watch') return open(watchOf(roomId));
      // The call provider opens the call's own screen.
      const answer = plan?.status === 'accepted' ? await joinPlan(plan) : 'failed';
      if (answer === 'ringing' || answer === 'busy') return;
    } catch (error) {
      report(error, 'push.joinPlan');
    }
    if (!isGone()) open(threadOf(roomId));
  }

  return {
    /** Takes the place of one that still waits. */
    tap(plan: PlanTap) {
      waiting = plan;
      look();
    },
    /** To be called whenever one of these changes, and not while it is being settled who is signed in. */
    follow(next: Now) {
      now = next;
      look();
    },
  };
}
