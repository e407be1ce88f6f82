import { useEffect } from 'react';
import { report } from '@/backend/client/report';
import type { PushTap } from '@/backend/models/push';
import { notifications } from '@/platform/notifications';
import type { AppNotification } from '@/platform/notifications.types';
import { ringOf } from './ringOf';

/** The tap that was handled last. The phone goes on telling of it for as long as the app runs. */
let handled: string | null = null;

/** Hands over what each tapped notification asks to open, once, beginning with the one that opened the app. */
export function usePushTaps(onTap: (tap: PushTap) => void): void {
  useEffect(() => {
    let isGone = false;
    function handle({ id, at, data }: AppNotification) {
      const tapped = `${id} ${at}`; // a newer notification can take the id of an older one
      if (isGone || tapped === handled) return;
      handled = tapped;
      const tap = ringOf(data);
      if (tap) onTap(tap);
    }
    const stop = notifications.onTap(handle);
    notifications
      .lastTap()
      .then((notification) => notification && handle(notification))
      .catch((error: unknown) => report(error, 'push.lastResponse'));
    return () => {
      isGone = true;
      stop();
    };
  }, [onTap]);
}
