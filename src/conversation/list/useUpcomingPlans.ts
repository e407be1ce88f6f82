import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';
import { eachTimeOnline } from '@/backend/client/online';
import { report } from '@/backend/client/report';
import type { CallPlan } from '@/calls/callPlan';
import { storedPlan, upcoming } from '@/calls/callPlans';
import { noteLastList, useLastList } from '@/rooms/cache/useLastList';
import { outsideCouples } from '@/rooms/roomKinds';
import { useRooms } from '@/rooms/RoomsContext';

const NAME = 'plans';

/**
 * The planned calls, read whenever the screen comes to the front. None until the first read has succeeded. `settled` are
 * those that may stand over other things: what the phone already knew, and what was planned since the screen is in front.
 * The others would push away what people are about to press, and wait for the next time. Null until the phone has looked.
 */
export function useUpcomingPlans() {
  const { allRooms, loaded, failed } = useRooms();
  const areRoomsKnown = loaded && !failed; // or a couple's calls would pass for others
  const [plans, setPlans] = useState<CallPlan[] | null>(null);
  const [problem, setProblem] = useState<string | null>(null);
  const [asked, setAsked] = useState(0);
  const last = useLastList(NAME, storedPlan);
  const [first, setFirst] = useState<CallPlan[] | null>(null); // answer since the screen is in front
  useFocusEffect(useCallback(() => () => setFirst(null), []));

  useFocusEffect(
    useCallback(() => {
      let isCurrent = true;
      async function read() {
        try {
          const found = await upcoming();
          if (!isCurrent) return;
          noteLastList(NAME, found);
          setPlans(found);
          setFirst((answer) => answer ?? found);
          setProblem(null);
        } catch (error) {
          report(error, 'circles.plans');
          if (isCurrent) setProblem("We couldn't load your scheduled calls. Try again later.");
        }
      }
      const release = eachTimeOnline(read);
      return () => {
        release();
        isCurrent = false;
      };
      // `asked` asks for another read
    }, [allRooms, asked]),
  );
  const shown = (list: readonly CallPlan[]) => outsideCouples(list, ({ roomId }) => roomId, allRooms);
  const isLate = ({ id }: CallPlan) => has(first, id) && !has(last, id);
  const settled = (plans ?? last ?? []).filter((plan) => !isLate(plan));
  return {
    plans: areRoomsKnown && plans ? shown(plans) : null,
    settled: last === undefined ? null : areRoomsKnown ? shown(settled) : [],
    problem,
    reload: () => setAsked((count) => count + 1),
  };
}

const has = (plans: readonly CallPlan[] | null | undefined, id: string) => plans?.some((plan) => plan.id === id);
