import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';
import { eachTimeOnline } from '@/backend/client/online';
import { report } from '@/backend/client/report';
import type { CallPlan } from '@/calls/callPlan';
import { upcoming } from '@/calls/callPlans';
import { outsideCouples } from '@/rooms/roomKinds';
import { useRooms } from '@/rooms/RoomsContext';

/** The planned calls, read whenever the screen comes to the front. None until the first read has succeeded. */
export function useUpcomingPlans() {
  const { allRooms, loaded, failed } = useRooms();
  const areRoomsKnown = loaded && !failed; // or a couple's calls would pass for others
  const [plans, setPlans] = useState<CallPlan[] | null>(null);
  const [problem, setProblem] = useState<string | null>(null);
  const [asked, setAsked] = useState(0);

  useFocusEffect(
    useCallback(() => {
      let isCurrent = true;
      async function read() {
        try {
          const found = await upcoming();
          if (!isCurrent) return;
          setPlans(found);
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
  const shown = areRoomsKnown && plans ? outsideCouples(plans, ({ roomId }) => roomId, allRooms) : null;
  return { plans: shown, problem, reload: () => setAsked((count) => count + 1) };
}
