import { usePathname } from 'expo-router';
import { useEffect, useState } from 'react';
import { useJourney } from '@/account/JourneyContext';
import { motion } from '@/design/tokens/motion';
import { device } from '@/platform/device/device';
import { useStore } from '@/store';
import { askedNow, markAsked, wasAsked } from '@/backend/push/stayAwake';
import { useLoaded } from '@/ui/parts/useLoaded';

const load = async () => ({ default: (await import('./StayReachableCard')).StayReachableCard });

/** Not over a call, nor where the same is asked anyway. */
const HIDDEN_ON = ['/call', '/permissions', '/notifications'];

/** Asks once, soon after the user has arrived, to let the app run in the background. A browser has no such setting. */
export function StayReachablePrompt() {
  const isReady = useJourney().journey.kind === 'ready' && device.apiLevel !== null;
  const path = usePathname();
  const [isWanted, setWanted] = useState(false);
  const isDone = useStore(askedNow);

  useEffect(() => {
    if (!isReady) return;
    let isCurrent = true;
    const soon = setTimeout(() => {
      void wasAsked().then((asked) => isCurrent && !asked && setWanted(true));
    }, motion.toastHold);
    return () => {
      isCurrent = false;
      clearTimeout(soon);
    };
  }, [isReady]);

  const isHidden = isDone || HIDDEN_ON.some((hidden) => path.startsWith(hidden));
  return useLoaded(load, isReady && isWanted && !isHidden, { onClose: () => void markAsked() });
}
