import { onBackOnline } from '@/backend/client/online';
import { retryDelay } from '@/backend/client/retry';
import { onRealtimeResume, realtimePaused } from '@/backend/client/supabase';

/**
 * Says when to open a channel anew: some time after a failure, longer with each one until a join succeeds, and at once
 * when realtime comes back, unless `isDue` says that the channel is sound, or when the phone is back online. `open` must do
 * nothing while realtime is paused: joining a channel would connect it again.
 */
export function createReopening(open: () => void, isDue: (wasDisconnected: boolean) => boolean = () => true) {
  let failures = 0;
  let timer: ReturnType<typeof setTimeout> | null = null;

  function stopWaiting() {
    if (timer !== null) clearTimeout(timer);
    timer = null;
  }

  function openNow() {
    stopWaiting();
    failures = 0;
    open();
  }

  const releases = [
    onRealtimeResume((wasDisconnected) => isDue(wasDisconnected) && openNow()),
    onBackOnline(() => timer !== null && openNow()),
  ];

  return {
    joined() {
      failures = 0;
    },
    /** A failure while one is being waited out only lengthens the next wait. */
    failed() {
      const delay = retryDelay(failures++);
      if (timer !== null || realtimePaused()) return;
      timer = setTimeout(() => {
        timer = null;
        open();
      }, delay);
    },
    stop() {
      stopWaiting();
      for (const release of releases) release();
    },
  };
}
