/*
 * Polls the loudness of everyone in a connected call and writes who speaks into the call's state.
 * The interval runs only while the call can be seen, in front or in the small window. `follow`
 * starts or stops it whenever that changes, and each tick passes its levels through the detector,
 * which decides who counts as speaking. Reading is asynchronous, so a result is dropped if the
 * polling was stopped or started anew meanwhile.
 */
import type { Receiver, Sender, Statistics } from '@/platform/sound/webrtc.types';
import type { PeerLink, SessionCore } from '../sessionCore';
import { audioLevels } from './audioLevels';
import { SELF, SPEAK_POLL_MS, SpeakingDetector, sameSpeakers } from './speakers';

/** Follows who speaks while anybody can see it. */
export type Levels = {
  /** Begins to listen, with the first connection. */
  watch(): void;
  /** Whether the call shows in the small window over other apps. */
  setInWindow(on: boolean): void;
  /** To be called when this phone's user can't be heard any more. */
  silenceSelf(): void;
  end(): void;
};

export function createLevels(core: SessionCore): Levels {
  const { foreground } = core.phone;
  const detector = new SpeakingDetector();
  let timer: ReturnType<typeof setInterval> | null = null;
  let isReading = false;
  let isInWindow = false;
  let unfollow: (() => void) | null = null;

  function show(speaking: string[]) {
    // Leaves the state alone when the speakers are the same, so a poll without news sets nothing.
    if (!core.isOver() && !sameSpeakers(core.state().speaking, speaking)) core.set({ speaking });
  }

  function follow() {
    const isSeen = isInWindow || foreground.isInFront();
    // Keeps an interval that already runs. Before the call is connected none starts, so `watch`
    // has to be called once it is.
    if (isSeen && core.state().phase === 'connected') timer ??= setInterval(() => void read(), SPEAK_POLL_MS);
    if (!isSeen) stop();
  }

  function stop() {
    if (timer !== null) clearInterval(timer);
    timer = null;
    // Without this, a run of speech from before the pause would count on after it.
    detector.reset();
    show([]);
  }

  async function read() {
    // A slow read may outlast the interval, and this tick is then skipped.
    if (isReading || core.state().phase !== 'connected') return;
    isReading = true;
    // Tells this polling from a later one, as each start makes a new timer.
    const running = timer;
    const links = [...core.links.values()].filter(({ peer }) => peer.connected && !peer.reconnecting);
    const [own, ...others] = await Promise.all([
      core.state().muted ? null : levelOf(links[0], 'local'),
      ...links.map((link) => levelOf(link, 'remote')),
    ]);
    isReading = false;
    if (core.isOver() || timer !== running) return;
    const levels = new Map([[SELF, own ?? 0]]);
    // Two links of the same person count as one, with the louder level: 0.1 and 0.4 give 0.4.
    links.forEach(({ userId }, index) => levels.set(userId, Math.max(others[index] ?? 0, levels.get(userId) ?? 0)));
    // Asks for `muted` again, as it may have changed during the read.
    show(detector.step(levels, Date.now(), core.state().muted ? [SELF] : []));
  }

  return {
    watch() {
      // Calling `watch` again adds no second listener.
      unfollow ??= foreground.onFrontChange(follow);
      follow();
    },
    setInWindow(on) {
      isInWindow = on;
      follow();
    },
    silenceSelf() {
      detector.silence(SELF);
      show(core.state().speaking.filter((id) => id !== SELF));
    },
    end() {
      unfollow?.();
      unfollow = null;
      stop();
    },
  };
}

/** How loud one side of a connection is, from 0 to 1. What can't be read is silent. */
export async function levelOf(
  link: Pick<PeerLink, 'connection'> | undefined,
  side: 'local' | 'remote',
): Promise<number | null> {
  if (!link) return null;
  const { connection } = link;
  const ends: (Sender | Receiver)[] = side === 'local' ? connection.getSenders() : connection.getReceivers();
  // Asks the audio track's own end where there is one, else the whole connection.
  const source: { getStats(): Promise<Statistics> } = ends.find(({ track }) => track?.kind === 'audio') ?? connection;
  try {
    return audioLevels(await source.getStats())[side];
  } catch {
    // A failed read must not reject, or `read` would stop before it clears `isReading` and no
    // later tick would get through.
    return null;
  }
}
