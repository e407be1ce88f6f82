import { inTime } from '@/backend/client/inTime';
import { report } from '@/backend/client/report';
import type { Foreground } from '@/platform/background/foreground.types';
import type { Network } from '@/platform/device/network.types';
import type { Updates } from '@/platform/background/updates.types';
import { CHECK_EVERY_MS, isOfflineError, restartOnReturn, shouldCheck } from './updatePolicy';

const CHECK_MAX_MS = 60_000;

type App = Foreground & {
  updates: Updates;
  isConnected: Network['isConnected'];
  /** Somebody is in the middle of something that a restart would end. */
  isBusy(): boolean;
  restart(): Promise<unknown>;
};

/** Finds and fetches updates, and restarts into one when the user comes back after a while. Answers the release. */
export function followUpdates(app: App): () => void {
  const { updates, isBusy } = app;
  let lastAt = Date.now(); // the start of the app has looked by itself
  let isChecking = false;
  let left: { at: number; wasBusy: boolean } | null = null;

  async function find() {
    if (await updates.check()) await updates.fetch();
  }

  const isOnline = () => app.isConnected().catch(() => null);

  async function look(online: boolean | null) {
    const now = Date.now();
    if (!shouldCheck({ enabled: updates.isEnabled, busy: isChecking, online, lastAt, now })) return;
    isChecking = true;
    lastAt = now;
    try {
      await inTime(find(), CHECK_MAX_MS);
    } catch (error) {
      if (!isOfflineError(error)) report(error, 'updates.check');
    } finally {
      isChecking = false;
    }
  }

  async function comeBack() {
    const awayMs = left && Date.now() - left.at;
    const wasBusy = left?.wasBusy ?? false;
    left = null;
    const online = await isOnline(); // without a network a page would not come back, and a phone would show old things
    // What was busy then may just have ended: a photo that was chosen in the phone's gallery is about to arrive.
    const busy = wasBusy || online === false || isBusy();
    if (restartOnReturn({ pending: updates.isPending(), awayMs, busy })) await app.restart();
    else await look(online);
  }

  const beat = setInterval(() => app.isInFront() && void isOnline().then(look), CHECK_EVERY_MS);
  const release = app.onFrontChange((inFront) => {
    if (inFront) void comeBack();
    else left ??= { at: Date.now(), wasBusy: isBusy() };
  });
  return () => {
    clearInterval(beat);
    release();
  };
}
