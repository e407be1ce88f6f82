import { reported } from '@/backend/client/report';
import { motion } from '@/design/tokens/motion';
import { createStore } from '@/store';
import { onFirstScreen } from '@/firstScreen';
import { LAUNCH_HOLD_MAX_MS, veilMayLift } from './firstScreen';

const APPEARANCE_MAX_MS = 1500;
const MARK_MS = 580 + motion.launchHold; // it grows in, and then it stands for a moment

/** "wait" until it is known how the app was opened, "play" while the splash frame shows, "lift" while it fades away. */
type VeilPhase = 'wait' | 'play' | 'lift' | 'done';

type Parts = {
  wasOpened: () => Promise<boolean>;
  isStill: () => boolean;
  hideSplashScreen: () => Promise<void>;
  /** For how many ms the mark has been shown before the veil plays. */
  markAge: () => number;
};

/** The veil plays once in a run of the app, also when the whole app is drawn anew after a fault. */
let hasLaunched = false;

/** What covers the app until its first screen stands. */
export function createLaunchVeil({ wasOpened, isStill, hideSplashScreen, markAge }: Parts) {
  const phase = createStore<VeilPhase>(hasLaunched ? 'done' : 'wait');
  const timers = new Set<ReturnType<typeof setTimeout>>();
  const held = { markDone: false, shown: false, heldMs: 0 };
  let isMounted = false;
  let fades = true;
  let isCall = false;

  const after = (ms: number, run: () => void) => void timers.add(setTimeout(run, ms));

  function stopTimers() {
    timers.forEach(clearTimeout);
    timers.clear();
  }

  function finish() {
    stopTimers();
    phase.set('done');
  }

  async function decide() {
    if (hasLaunched) return;
    hasLaunched = true;
    const isOpened = !isStill() && (await wasOpened());
    if (!isMounted) return;
    if (isOpened) finish();
    else play();
    hideSplashScreen().catch(reported('launch.hide'));
  }

  function giveUpWaiting() {
    if (hasLaunched) return;
    hasLaunched = true;
    finish();
    hideSplashScreen().catch(() => {});
  }

  function play() {
    fades = !isStill();
    phase.set('play');
    after(fades ? Math.max(0, MARK_MS - markAge()) : 0, () => {
      held.markDone = true;
      look();
      after(LAUNCH_HOLD_MAX_MS, () => {
        held.heldMs = LAUNCH_HOLD_MAX_MS;
        look();
      });
    });
    look();
  }

  function look() {
    const now = phase.get();
    if (now !== 'play' && now !== 'lift') return;
    if (isCall) return finish();
    if (now === 'lift' || !veilMayLift(held)) return;
    if (!fades) return finish();
    phase.set('lift');
    after(motion.launchOut, finish);
  }

  return {
    phase,
    /** Answers the release. */
    start(): () => void {
      isMounted = true;
      if (!hasLaunched) after(APPEARANCE_MAX_MS, giveUpWaiting);
      const forget = onFirstScreen(() => {
        held.shown = true;
        look();
      });
      return () => {
        isMounted = false;
        forget();
        stopTimers();
      };
    },
    /** To be called once the stored appearance has loaded, in which the app and the splash frame are drawn. */
    decide,
    /** Tells which screen is in front. A call doesn't wait for the veil. */
    follow(path: string) {
      isCall = path.startsWith('/call/');
      look();
    },
  };
}
