import { report } from '@/backend/client/report';
import { isInFront } from '@/platform/background/foreground';
import { location } from '@/platform/place/location';
import type { FixDelivery, UpdateSettings } from '@/platform/place/location.types';
import { permissions } from '@/platform/device/permissions';
import { createTurns } from '@/turns';
import { isMoving } from '@/rooms/ledger/motion';
import { captureBeacon } from './capture';
import { type ExactHint, lastExactHint } from './lastBeacon';
import { taskShouldStop } from './writePolicy';

/*
 * Acts on import: a phone that wakes the app for its new place runs the scripts and looks for the task right away.
 */

const BEACON_TASK = 'velmora-beacon';

/** How often the phone tells where it is while the app is not in front. */
type Cadence = 'moving' | 'still' | 'quiet';

const SETTINGS: Record<Cadence, UpdateSettings> = {
  moving: {
    accuracy: 'high',
    // With any distance here a phone that has come to rest would say no more, and measure for ever.
    minDistance: 0,
    minTime: 30_000,
    deferDistance: 0,
    deferTime: 30_000,
    mayPause: false,
    notice: {
      title: 'Sharing your location',
      body: 'Your circle sees where you are while you are on the move. Pause sharing to stop.',
    },
  },
  still: {
    accuracy: 'balanced',
    minDistance: 100,
    minTime: 300_000,
    deferDistance: 100,
    deferTime: 300_000,
    mayPause: true,
    notice: null,
  },
  quiet: {
    accuracy: 'balanced',
    minDistance: 250,
    minTime: 900_000,
    deferDistance: 250,
    deferTime: 900_000,
    mayPause: true,
    notice: null,
  },
};

function cadenceOf({ sharing, motion }: ExactHint): Cadence {
  if (!sharing) return 'quiet';
  return isMoving(motion) ? 'moving' : 'still';
}

/**
 * What this process has last asked the phone for. `inFull` is false where the phone may do less than that: it refused the
 * notice, as it does behind other apps, or its location was off, and then it has taken note and measures nothing.
 */
let running: { cadence: Cadence; inFull: boolean } | null = null;

const inTurn = createTurns();
/** How often the updates were stopped. */
let stops = 0;

/** Keeps updates coming as often as the user's way of moving asks for. Answers whether they do. Never fails. */
export const startBeaconTask = (): Promise<boolean> =>
  inTurn(async () => {
    try {
      if (!(await permissions.read('backgroundLocation')).granted) return false;
      const cadence = cadenceOf(lastExactHint());
      const isEnough = running?.cadence === cadence && (running.inFull || !isInFront());
      if (isEnough && (await location.hasUpdates(BEACON_TASK))) return true;
      const hasNotice = await ask(cadence);
      running = { cadence, inFull: hasNotice && (await location.isOn()) };
      return true;
    } catch (error) {
      report(error, 'beacon.start');
      return false;
    }
  });

/** Answers whether the phone shows the notice that belongs to it. */
async function ask(cadence: Cadence): Promise<boolean> {
  const settings = SETTINGS[cadence];
  // A notice that still shows has to go first: a phone ends an app that takes too long to renew it.
  if (settings.notice) await location.startUpdates(BEACON_TASK, SETTINGS.quiet);
  try {
    await location.startUpdates(BEACON_TASK, settings);
    return true;
  } catch (error) {
    if (!settings.notice) throw error;
    await location.startUpdates(BEACON_TASK, { ...settings, notice: null });
    return false;
  }
}

/** Never fails. */
export function stopBeaconTask(): Promise<void> {
  stops++;
  return inTurn(async () => {
    try {
      await location.stopUpdates(BEACON_TASK);
      running = null;
    } catch (error) {
      report(error, 'beacon.stop');
    }
  });
}

location.defineUpdates(BEACON_TASK, async (delivery: FixDelivery) => {
  if (!delivery.ok) return report(new Error(`beacon task: ${delivery.message}`), 'beacon.task');
  const before = stops;
  const outcome = await captureBeacon({ fix: delivery.fixes.at(-1) ?? null });
  if (taskShouldStop(outcome)) return stopBeaconTask();
  if (before !== stops) return; // the user has paused meanwhile
  if (cadenceOf(lastExactHint()) !== running?.cadence) await startBeaconTask();
});
