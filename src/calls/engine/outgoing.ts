import { reported } from '@/backend/client/report';
import type { CallPerson, RingWire } from '@/backend/models/ring';
import type { CallWorld, Stay } from './callWorld';
import { cancelTargets } from '../ring/handOver';
import { RING_EVERY_MS, RING_FOR_MS } from '../ring/ringLimits';

export type Ringing = {
  roomId: string;
  roomName: string;
  kind: 'audio' | 'video';
  mode: 'direct' | 'group';
  callKey: string;
  to: string[];
  /** Everybody of a group call, the user first. */
  people: CallPerson[];
  /** The one-to-one call that this ring replaces, and who is in it already. */
  upgrade?: { key: string; partner: string };
};

type Events = {
  /** It has reached a phone. */
  rung?(): void;
  /** Nobody can be rung. */
  failed?(): void;
  /** Its time is over. `missed` have neither answered nor declined. */
  over(missed: string[]): void;
  /** What the backend knows of it, each time it is asked. */
  outcome?(ring: OutRing): Promise<void>;
};

export type OutRing = Ringing & {
  ringId: string;
  /** Whether a push has gone out that could ring on. */
  pushed: 'pending' | 'sent' | 'none';
  /** Settles once that is known. */
  pushing: Promise<void>;
  /** Who has answered or declined, so that their other phones were told. */
  settled: Set<string>;
  /** Settles with how many the first message was for. */
  first: Promise<number>;
  isOver: boolean;
};

const MOST_FAILURES = 3;

/** Lets the phones of others ring: by a message every few seconds, and by one push. */
export function createOutgoing(world: CallWorld, stay: Stay, nameOfCall: () => string) {
  const timers = new Map<OutRing, ReturnType<typeof setInterval>>();

  const left = ({ to, settled }: OutRing) => to.filter((userId) => !settled.has(userId));
  const tell = (ring: OutRing, message: RingWire) => world.sendRing(ring.roomId, message).catch(() => 0); // it reports

  function cancelPush(ring: OutRing, to: string[], why: 'answered' | 'gone') {
    const { roomId, callKey, mode, ringId, pushed, pushing } = ring;
    if (to.length === 0 || pushed === 'none') return;
    // It must not overtake the push that rings: nobody would end that one.
    if (pushed === 'pending') return void pushing.then(() => cancelPush(ring, to, why));
    void world.wake({ kind: 'call-cancel', roomId, to, callKey, mode, ringId, why });
  }

  /** Ends it. With a reason the phones that still ring are told. */
  function stop(ring: OutRing, why?: 'hung-up' | 'unanswered') {
    if (ring.isOver) return;
    ring.isOver = true;
    clearInterval(timers.get(ring));
    timers.delete(ring);
    if (!why) return;
    void tell(ring, { kind: 'cancel', ringId: ring.ringId, userId: stay.userId, why, to: ring.to });
    cancelPush(ring, cancelTargets(ring), 'gone');
  }

  function begin(ringing: Ringing, events: Events): OutRing {
    const { roomId, roomName, kind, mode, callKey, people, upgrade } = ringing;
    const me = stay.userId;
    const ringId = `${nameOfCall()}-${Date.now().toString(36)}`;
    const began = Date.now();
    const ring: OutRing = {
      ...ringing,
      ringId,
      pushed: 'pending',
      pushing: Promise.resolve(),
      settled: new Set(),
      first: Promise.resolve(0),
      isOver: false,
    };
    let failures = 0;

    async function send(isFirst: boolean): Promise<number> {
      const message: RingWire = {
        kind: 'ring',
        ringId,
        userId: me,
        name: stay.name(),
        callKind: kind,
        mode,
        to: left(ring),
        callKey,
        people,
        ...(upgrade && { upgrade: upgrade.key }),
      };
      if (message.to.length === 0) return 0;
      try {
        const reached = await world.sendRing(roomId, message);
        failures = 0;
        if (ring.isOver) return reached;
        if (reached > 0) events.rung?.();
        else if (isFirst) events.failed?.();
        return reached;
      } catch {
        if (++failures === MOST_FAILURES && !ring.isOver) events.failed?.();
        return 0;
      }
    }

    function beat() {
      if (Date.now() - began > RING_FOR_MS) return events.over(left(ring));
      void send(false);
      events.outcome?.(ring).catch(reported('ring.outcome'));
    }

    async function push() {
      const to = ringing.to.filter((userId) => userId !== upgrade?.partner); // who is in the call already
      const line = mode === 'group' ? `is calling everyone in ${roomName}` : 'is calling you';
      const wish = { kind: 'call', roomId, to, callKey, mode, media: kind, ringId, title: stay.name(), line } as const;
      const sent = to.length > 0 ? await world.wake(wish) : 0;
      ring.pushed = sent > 0 ? 'sent' : 'none';
      if (sent > 0 && !ring.isOver) events.rung?.();
    }

    timers.set(ring, setInterval(beat, RING_EVERY_MS));
    ring.first = send(true);
    ring.pushing = push();
    return ring;
  }

  return {
    begin,
    stop,
    /** Somebody has answered or declined, however that became known. Answers whether it is news. */
    settle(ring: OutRing, userId: string): boolean {
      if (!ring.to.includes(userId) || ring.settled.has(userId)) return false;
      ring.settled.add(userId);
      void tell(ring, { kind: 'answered', ringId: ring.ringId, userId: stay.userId, by: userId });
      cancelPush(ring, [userId], 'answered');
      return true;
    },
  };
}

export type Outgoing = ReturnType<typeof createOutgoing>;
