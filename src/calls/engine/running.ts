import { report } from '@/backend/client/report';
import { callCue } from '@/backend/push/sounds';
import type { CallTarget } from '../callTarget';
import { outcomeOf } from '../phone/outcomes';
import { RING_FOR_MS } from '../ring/ringLimits';
import { ELSEWHERE } from '../session/callPhase';
import { type CallSession, createCallSession } from '../session/callSession';
import { MediaRefused } from '../session/mediaRefused';
import type { CallPhase, CallState } from '../session/callState';
import type { CallStores } from './callStores';
import type { CallWorld, Stay } from './callWorld';
import type { Journal } from './journal';
import type { Roster } from './roster';

const STUCK_MS = RING_FOR_MS + 5_000;

type Opening = {
  target: CallTarget;
  kind: 'audio' | 'video';
  mode: 'direct' | 'group';
  callKey: string;
  role: 'caller' | 'callee';
  /** It takes the place of the one before, and others already ring for it. */
  goesOn?: boolean;
};

type Events = {
  /** Each time the call has changed. */
  changed(state: CallState): void;
  /** It is over for good, and not only moving into another one. */
  ended(state: CallState): void;
};

/** The one call that runs on this phone. */
export function createRunning(
  world: CallWorld,
  stores: CallStores,
  stay: Stay,
  parts: { roster: Roster; journal: Journal },
  events: Events,
) {
  let session: CallSession | null = null;
  let openedAt = 0;
  let opening: CallSession | null = null;
  let isMoving = false;
  let isClosed = false;
  let name = '';
  let count = 0;

  async function open({
    target,
    kind,
    mode,
    callKey,
    role,
    goesOn,
  }: Opening): Promise<'open' | 'cancelled' | 'failed' | 'refused'> {
    if (isClosed) return 'cancelled';
    // A device of its own for each call: what is left of the last one, or is told of it late, must not end the next.
    if (!goesOn) name = Math.random().toString(36).slice(2, 10).padEnd(8, '0');
    const me = { device: `${name}${++count}`, userId: stay.userId, name: stay.name() };
    const mine = createCallSession(world.phone, world.road, { callKey, me, kind, mode, role });
    session = mine;
    openedAt = Date.now();
    stores.notice.set(null);
    stores.target.set(target);
    stores.sessionKey.set(stores.sessionKey.get() + 1);
    let before: CallPhase = 'idle';
    let isGoingOn = false;
    mine.subscribe((state) => {
      world.noteState(callKey, me.device, state);
      if (session !== mine) return;
      // The phone's call service must not stop in between: behind other apps it can't begin again.
      if (isMoving && state.phase === 'ending') return;
      if (callCue(before, state.phase, world.sounds.on()) === 'connect') {
        world.tones.stopRingback();
        world.tones.playConnect();
      }
      if (before === 'connected') isGoingOn = state.peers.filter(({ connected }) => connected).length > 1;
      before = state.phase;
      if (state.phase === 'ended') return ended(state, isGoingOn);
      stores.state.set(state);
      events.changed(state);
    });
    opening = mine;
    try {
      return await (role === 'callee' ? mine.answer() : mine.place());
    } catch (error) {
      if (!(error instanceof MediaRefused)) {
        report(error, 'call.open');
        return 'failed';
      }
      // Whoever calls is asked again the next time. Whoever answered has to hear why the call is gone.
      if (!error.isFinal && role === 'caller') return 'failed';
      stores.notice.set({ id: target.id, text: error.line, ...(error.isFinal && { settings: true }) });
      return 'refused';
    } finally {
      if (opening === mine) opening = null;
    }
  }

  /** `isGoingOn` tells whether the others talk on without the user. */
  function ended(state: CallState, isGoingOn: boolean) {
    session = null;
    const target = stores.target.get();
    const reason = state.reason ?? 'failed';
    if (!isMoving) {
      stores.state.set(null);
      stores.target.set(null);
      events.ended(state);
    }
    if (!target) return;
    if (reason === ELSEWHERE) return stores.lastTarget.set(target); // the call's screen leads there
    const direction = state.role === 'caller' ? 'outgoing' : 'incoming';
    const outcome = outcomeOf(direction, isMoving ? 'hung-up' : reason, state.everConnected);
    if (reason === 'failed' && !isMoving) {
      const text = state.everConnected ? 'The call was cut off.' : "The call didn't connect. Call again.";
      stores.notice.set({ id: target.id, text });
    }
    parts.journal.write(
      {
        name: target.name,
        kind: state.videoUsed ? 'video' : state.kind,
        group: target.group ?? false,
        at: openedAt,
        seconds: state.seconds,
        direction,
        outcome,
        isGoingOn,
      },
      target,
    );
  }

  return {
    open,
    /** What the device of this call begins with, and the rings for it. The backend knows the one by the other. */
    name: (): string => name,
    session: (): CallSession | null => session,
    /** Nobody can hear of the call yet. */
    isOpening: (): boolean => opening !== null && opening === session,
    isConnected: (): boolean => session?.snapshot.phase === 'connected',
    /** It has tried to connect for longer than anybody waits. */
    isStuck: (): boolean => session !== null && !session.snapshot.everConnected && Date.now() - openedAt > STUCK_MS,
    /**
     * Ends the one-to-one call so that the circle's takes its place, without a moment in which there is none. Whoever
     * only follows says no goodbye: the other one may still be waiting to hear that the ring has gone out.
     */
    leaveForGroup(role: 'caller' | 'callee'): void {
      isMoving = true;
      session?.end('hung-up', { quiet: true, bye: role === 'caller' });
      isMoving = false;
    },
    isClosed: (): boolean => isClosed,
    /** The user leaves. Whatever was still on its way to a call doesn't open one any more. */
    close(): void {
      isClosed = true;
      session?.end('hung-up');
    },
  };
}

export type Running = ReturnType<typeof createRunning>;
