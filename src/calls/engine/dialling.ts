/*
 * Takes a call that the user makes from the dial to the point where its ring stops. `dial` turns
 * away a busy phone or a blocked person and may look up whether the other one is dark; `ringUp`
 * then accepts a live ring of the same call, stops at the dark notice, or opens a session and
 * begins to ring. `ring` and `progress` are shared by everything after that. An answer can come as
 * a message, as a link or as a looked-up outcome, and for a call of two each of these stops the
 * ring.
 */
import { inTime } from '@/backend/client/inTime';
import { report } from '@/backend/client/report';
import { declineLabel, type RingWire } from '@/backend/models/ring';
import { directKey, groupKey, outcomeAction } from '@/backend/push/ringPush';
import { isRealRoom } from '@/rooms/realRoom';
import type { Calls, DialResult, IncomingCall } from '../CallContext';
import { type CallPlan, planTarget } from '../callPlan';
import type { CallTarget } from '../callTarget';
import { dialGate, outcomeOf } from '../phone/outcomes';
import { busyNotice } from '../ring/busy';
import type { CallStores } from './callStores';
import type { CallWorld, Stay } from './callWorld';
import type { Journal } from './journal';
import type { Outgoing, OutRing } from './outgoing';
import type { Roster } from './roster';
import type { Running } from './running';

type Parts = {
  roster: Roster;
  journal: Journal;
  running: Running;
  outgoing: Outgoing;
  /** The ring that is live here. */
  ringing(): IncomingCall | null;
  isAccepting(): boolean;
  isBlocked(userId: string): boolean;
  accept: Calls['accept'];
  /** Declines the live ring because the user is in another call. */
  refuse(): void;
  hasLine(roomId: string): boolean;
  go(how: 'push' | 'replace', path: string): void;
  /** How far the ring of a dial has come, or whether there is one, has changed. */
  changed(): void;
};

const DARK_WAIT_MS = 2_000;

/** Calls others, and lets their phones ring until somebody answers. */
export function createDialling(world: CallWorld, stores: CallStores, stay: Stay, parts: Parts) {
  const { roster, journal, running, outgoing } = parts;
  let ring: OutRing | null = null;
  let progress: 'none' | 'rung' | 'answered' = 'none';
  // Goes false for good at the first 'absent', after which no outcome is asked for until the next
  // sign-in makes a new dialling.
  let canAsk = true;
  /** Whether the other one has gone dark is being looked up. */
  let isLooking = false;

  function advance(next: typeof progress) {
    if (next === progress) return;
    progress = next;
    parts.changed();
  }

  function stop(why?: 'hung-up' | 'unanswered') {
    if (!ring) return;
    // `ring` is cleared before `outgoing.stop` runs, so a callback that comes back to `stop` finds
    // nothing left to do.
    const stopped = ring;
    ring = null;
    outgoing.stop(stopped, why);
    advance('none');
  }

  const couldNot = (target: CallTarget) => {
    stores.notice.set({ id: target.id, text: `We couldn't call ${target.name}. The call didn't start. Try again.` });
  };

  function end(reason: string) {
    // In a circle the ring can run out for some while others already talk, and a connected session
    // has to outlast that.
    if (!running.isConnected()) running.session()?.end(reason);
  }

  function over() {
    stop('unanswered');
    roster.missRinging();
    end('unanswered');
  }

  /** The messages tell all of this sooner. But they can get lost, and a phone that is not in front sends none. */
  async function askOutcome(asked: OutRing) {
    if (!canAsk || asked.mode === 'group') return; // a circle's ring goes on for the others
    const outcome = await world.ringOutcome(asked.roomId, asked.ringId);
    if (outcome === 'absent') canAsk = false;
    // While the outcome was on its way the user may have hung up or dialled anew. Then the answer
    // belongs to a ring that is gone and must not end the present one.
    if (asked !== ring || !outcome || outcome === 'absent') return;
    const action = outcomeAction(outcome, asked.mode);
    if (action === 'over') over();
    if (action === 'declined' || action === 'answered') settled(asked, asked.to[0] ?? '', action === 'answered');
  }

  /** Somebody has answered a one-to-one call in one way or the other. */
  function settled(at: OutRing, userId: string, isAnswer: boolean) {
    outgoing.settle(at, userId);
    if (isAnswer) running.session()?.expectAnswer();
    stop();
    if (!isAnswer) end('declined');
  }

  function begin(target: CallTarget, kind: 'audio' | 'video', callKey: string, isGroup: boolean) {
    const people = target.people ?? [];
    // The caller isn't among those rung, but leads `people` below: Ann calling a circle of Ben and
    // Cem has Ben and Cem in `to`, and Ann, Ben and Cem in `people`.
    const to = isGroup ? people.map(({ userId }) => userId) : target.toUser ? [target.toUser] : [];
    if (!parts.hasLine(target.id)) report(new Error('dialled with no ring line'), 'call.noLine');
    ring = outgoing.begin(
      {
        roomId: target.id,
        roomName: target.name,
        kind,
        mode: isGroup ? 'group' : 'direct',
        callKey,
        to,
        people: isGroup ? [{ userId: stay.userId, name: stay.name() }, ...people] : [],
      },
      {
        // Word that a phone rings may come after an answer, and must not set 'answered' back to
        // 'rung'.
        rung: () => progress === 'none' && advance('rung'),
        failed() {
          stop('hung-up'); // the push may have rung all the same
          end('failed');
          couldNot(target);
        },
        over,
        outcome: askOutcome,
      },
    );
    parts.changed();
  }

  async function dial(target: CallTarget, kind: 'audio' | 'video'): Promise<DialResult> {
    if (isBusy()) return 'busy';
    const { id, toUser, darkUntil } = target;
    if (toUser && parts.isBlocked(toUser)) {
      stores.notice.set({ id, text: `You blocked ${target.name}. Unblock them to call.` });
      return 'failed';
    }
    // Undefined means that nobody has looked yet. Null is an answer too, namely not dark, and
    // isn't looked up again.
    if (darkUntil !== undefined || !toUser || !isRealRoom(id)) return ringUp(target, kind, darkUntil);
    isLooking = true;
    // `isLooking` makes a second dial 'busy' during the wait. It has to be false again before
    // `isBusy` is asked below, or this dial would be stopped by itself.
    const found = await darkUntilOf(id, toUser).finally(() => (isLooking = false));
    if (running.isClosed()) return 'failed';
    return isBusy() ? 'busy' : ringUp(target, kind, found);
  }

  const isBusy = () => running.session() !== null || parts.isAccepting() || isLooking;

  /** Rather lets a phone ring than the caller wait for long. */
  const darkUntilOf = (roomId: string, userId: string): Promise<string | null> =>
    inTime(world.darkUntil(roomId, userId), DARK_WAIT_MS).catch((error: unknown) => {
      // A lookup that fails or takes longer than `DARK_WAIT_MS` counts as not dark, so the phone
      // rings.
      report(error, 'call.dark');
      return null;
    });

  async function ringUp(
    target: CallTarget,
    kind: 'audio' | 'video',
    darkUntil: string | null | undefined,
  ): Promise<DialResult> {
    // A target with a `toUser` is a call of two, even in the room of a circle.
    const isGroup = !target.toUser && Boolean(target.group);
    const callKey = isGroup ? groupKey(target.id) : directKey(stay.userId, target.toUser ?? target.id);
    const live = parts.ringing();
    // Both sides of a call have the same key. Whoever dials the person who is ringing them
    // therefore answers that ring instead of starting a second call.
    if (live?.callKey === callKey) return (await parts.accept(kind)) === 'connected' ? 'ringing' : 'failed';

    const gate = target.group ? null : dialGate(target.name, darkUntil);
    if (gate) {
      stores.notice.set({ id: target.id, text: gate });
      const outcome = outcomeOf('outgoing', 'dark', false);
      const call = { name: target.name, kind, group: false, at: Date.now(), seconds: 0, outcome } as const;
      journal.write({ ...call, direction: 'outgoing' }, target);
      if (isRealRoom(target.id) && target.toUser) {
        world.missedWhileDark(target.id, target.toUser, kind).catch((error: unknown) => report(error, 'call.dark'));
      }
      return 'dark';
    }
    if (!isRealRoom(target.id)) return 'failed';
    // Comes after the dark gate on purpose: a dial that ends there leaves the live ring ringing.
    if (live) parts.refuse();
    roster.reset(isGroup ? target.people : []);
    const opened = await running.open({ target, kind, mode: isGroup ? 'group' : 'direct', callKey, role: 'caller' });
    if (opened === 'failed') couldNot(target);
    // Opening takes time, in which the session may have ended or given way to another. Ringing for
    // it then would call people into nothing.
    if (opened !== 'open' || running.session()?.callKey !== callKey) return 'failed';
    begin(target, kind, callKey, isGroup);
    return 'ringing';
  }

  return {
    dial,
    stop,
    get progress() {
      return progress;
    },
    get ring() {
      return ring;
    },

    async joinPlan(plan: CallPlan): Promise<DialResult> {
      const room = stay.rooms.get().find(({ id }) => id === plan.roomId);
      const target = room && planTarget(plan, room, await world.roomMembers(room.id));
      if (!target) return 'failed';
      const kind = plan.kind === 'video' ? 'video' : 'audio';
      const result = await dial(target, kind);
      if (result === 'ringing') parts.go('push', `/call/${target.group ? 'group' : kind}`);
      return result;
    },

    /** Hears an answer to the dial's own ring. */
    hear(at: OutRing, message: Extract<RingWire, { kind: 'accept' | 'decline' }>): void {
      // For a circle this lasts until the ring stops. For two, `settled` stops the ring right
      // away, which sets it back to 'none'.
      if (message.kind === 'accept') advance('answered');
      if (at.mode === 'group') return;
      const target = stores.target.get();
      if (message.kind === 'decline' && target) {
        const words = message.words && `${target.name}: ${declineLabel(message.words)}`;
        const text = message.busy ? busyNotice(target.name) : words;
        if (text) stores.notice.set({ id: target.id, text });
      }
      settled(at, message.userId, message.kind === 'accept');
    },

    /** A link has come up, which is an answer as well. */
    linked(userIds: readonly string[]): void {
      if (!ring) return;
      for (const userId of userIds) outgoing.settle(ring, userId);
      // A circle's ring goes on for those who haven't come yet, and an empty list is no answer.
      if (ring.mode === 'direct' && userIds.length > 0) stop();
    },
  };
}

export type Dialling = ReturnType<typeof createDialling>;
