/*
 * Adds people to a call that is already connected. In a group call `add` rings the new people; in
 * a call of two it rings them and the partner for the circle, then `move` swaps the session for a
 * group one once somebody is reached. The other phone takes part through `follow`, which
 * recognises such a ring and moves as well. The open rings and the one attempt under way are
 * shared by all of these, and answers, links or a hang-up take rings away again.
 */
import { reported } from '@/backend/client/report';
import type { CallPerson, RingWire } from '@/backend/models/ring';
import { directKey, groupKey } from '@/backend/push/ringPush';
import { isRealRoom } from '@/rooms/realRoom';
import type { AddCandidates } from '../CallContext';
import type { CallTarget } from '../callTarget';
import { addable, addPlan, fits, followsUpgrade, yieldsTo } from '../ring/mesh';
import { peopleIn } from '../ring/ringWire';
import type { CallStores } from './callStores';
import type { CallWorld, Stay } from './callWorld';
import type { Outgoing, OutRing } from './outgoing';
import type { Roster } from './roster';
import type { Running } from './running';

type Ring = Extract<RingWire, { kind: 'ring' }>;

type Parts = {
  roster: Roster;
  running: Running;
  outgoing: Outgoing;
  blocked(): readonly string[];
};

const NOBODY: AddCandidates = { plan: 'none', people: [], room: 0 };

/** Brings more people into a running call. A call of two in a circle becomes the circle's for that. */
export function createAdding(world: CallWorld, stores: CallStores, stay: Stay, parts: Parts) {
  const { roster, running, outgoing } = parts;
  const rings = new Map<string, OutRing>();
  // At most one attempt runs at a time. It is an object so that `follow` can mark it as yielded
  // while `add` is still waiting for its ring.
  let adding: { ring: OutRing | null; hasYielded: boolean } | null = null;

  const roomOf = (roomId: string) => stay.rooms.get().find(({ id }) => id === roomId);
  // A peer counts with their camera on and a stream there; the user's own camera counts by itself.
  const isVideo = () => {
    const state = stores.state.get();
    return Boolean(state?.cameraOn || state?.peers.some(({ cameraOn, stream }) => cameraOn && stream));
  };
  const planFor = (target: CallTarget) => addPlan(stores.state.get()?.mode ?? 'direct', roomOf(target.id)?.kind);

  function stop(ring: OutRing | null | undefined, why?: 'hung-up' | 'unanswered') {
    if (!ring) return;
    rings.delete(ring.ringId);
    outgoing.stop(ring, why);
  }

  /** Whoever has moved a call into its circle may have lost the other one over it. */
  function endAlone() {
    // While somebody is still connected, the call goes on although the new people didn't answer.
    if (!running.isConnected()) running.session()?.end('unanswered');
  }

  // Rings `to` for the circle's call and keeps the ring until it is stopped. When it runs out,
  // whoever didn't answer is marked as missed before the check whether the user is left alone.
  function ringMore(ringing: Omit<Parameters<Outgoing['begin']>[0], 'mode' | 'callKey' | 'to'>, to: CallPerson[]) {
    const ring = outgoing.begin(
      { ...ringing, mode: 'group', callKey: groupKey(ringing.roomId), to: to.map(({ userId }) => userId) },
      {
        over(missed) {
          for (const userId of missed) roster.set(userId, 'missed');
          stop(ring, 'unanswered');
          endAlone();
        },
      },
    );
    rings.set(ring.ringId, ring);
    return ring;
  }

  // Answers "ringing" once at least one person was reached, "full" if the call has no space for
  // all of them, and "failed" otherwise. Nothing is rung for a part of the people: they fit
  // together or not at all.
  async function add(people: CallPerson[]): Promise<'failed' | 'full' | 'ringing'> {
    const [session, target, state] = [running.session(), stores.target.get(), stores.state.get()];
    if (!session || !target || !state || people.length === 0 || running.isOpening() || adding) return 'failed';
    const plan = planFor(target);
    if (!running.isConnected() || plan === 'none') return 'failed';
    const onCall = roster.onCall();
    if (!fits(onCall.length, people.length, isVideo())) return 'full';

    const mine = { ring: null as OutRing | null, hasYielded: false };
    // Set before the first wait, so a second `add` in the meantime is refused above.
    adding = mine;
    // Has to be asked again after each wait for a ring: by then the call may have ended, lost its
    // connection, been replaced by another session or yielded to the partner's attempt.
    const isWanted = () => !mine.hasYielded && running.session() === session && running.isConnected();
    const me = { userId: stay.userId, name: stay.name() };
    const kind = state.cameraOn ? 'video' : state.kind;
    const call = { roomId: target.id, roomName: roomOf(target.id)?.name ?? target.name, kind } as const;
    try {
      if (plan === 'ring') {
        roster.ring(people);
        // The ring goes to the new people alone, but lists everybody, those on the call included.
        mine.ring = ringMore({ ...call, people: [me, ...onCall, ...people] }, people);
        const reached = await mine.ring.first;
        if (isWanted() && reached > 0) return 'ringing';
        stop(mine.ring, 'hung-up');
        // `roster.ring` has already entered them, so a ring that reached nobody must mark them as
        // missed.
        for (const { userId } of people) roster.set(userId, 'missed');
        return 'failed';
      }
      // The peer on the line comes first; the target's person stands in when there is no peer.
      const partner = state.peers[0]?.userId ?? target.toUser;
      if (!partner) return 'failed';
      // The partner is rung too, because they have to move into the circle's call as well. In a
      // call of two, the target's name is theirs.
      const rung = [{ userId: partner, name: target.name }, ...people];
      // Names the call of two that is being left, by which the partner's phone can tell this ring
      // from an unrelated one.
      const upgrade = { key: directKey(stay.userId, partner), partner };
      mine.ring = ringMore({ ...call, people: [me, ...rung], upgrade }, rung);
      const reached = await mine.ring.first;
      // The call of two is still untouched here, so a failure leaves the user where they were.
      if (!isWanted() || reached === 0) {
        stop(mine.ring, 'hung-up');
        return 'failed';
      }
      const room = { id: target.id, name: call.roomName, group: true, people: rung };
      return (await move(room, state.cameraOn ? 'video' : 'audio', 'caller')) === 'open' ? 'ringing' : 'failed';
    } finally {
      // Runs on every way out, the early returns included; otherwise one failed attempt would
      // block all later ones.
      if (adding === mine) adding = null;
    }
  }

  // Leaves the present session and opens the circle's. The mute has to be read before leaving and
  // set again on the new session, or somebody who was muted would be heard after the move. It is
  // set without waiting for the opening to finish.
  function move(target: CallTarget, kind: 'audio' | 'video', role: 'caller' | 'callee', host?: CallPerson) {
    const wasMuted = running.session()?.snapshot.muted;
    running.leaveForGroup(role);
    roster.reset(target.people, host);
    const callKey = groupKey(target.id);
    const opened = running.open({ target, kind, mode: 'group', callKey, role, goesOn: true });
    if (wasMuted) running.session()?.setMuted(true);
    return opened;
  }

  return {
    add,
    ringOf: (ringId: string): OutRing | undefined => rings.get(ringId),

    async candidates(): Promise<AddCandidates> {
      const target = stores.target.get();
      if (!stores.state.get() || !target || !isRealRoom(target.id)) return NOBODY;
      const plan = planFor(target);
      if (plan === 'none') return NOBODY;
      const members = await world.roomMembers(target.id);
      // Read after the members have arrived, so that somebody who joined in the meantime isn't
      // offered.
      const onCall = roster.onCall().map(({ userId }) => userId);
      return { plan, ...addable({ members, me: stay.userId, blocked: parts.blocked(), onCall, video: isVideo() }) };
    },

    /** Hears an answer to one of these rings. */
    hear(ring: OutRing): void {
      // One answer doesn't end the ring for the others: with two people rung, it goes on until
      // both have settled.
      if (!ring.to.every((userId) => ring.settled.has(userId))) return;
      stop(ring);
      running.session()?.expectAnswer();
    },
    /** Links have come up, which are answers as well. */
    linked(userIds: readonly string[]): void {
      for (const ring of rings.values()) {
        // In an upgrade, a link to the partner isn't passed on as an answer. The next line still
        // counts them while they are among `userIds`, so the ring can stop once the others have
        // settled.
        for (const userId of userIds) if (userId !== ring.upgrade?.partner) outgoing.settle(ring, userId);
        if (ring.to.every((userId) => ring.settled.has(userId) || userIds.includes(userId))) stop(ring);
      }
    },
    stopAll(): void {
      // `stop` deletes from the map during the loop, which a Map's iterator allows.
      for (const ring of rings.values()) stop(ring, 'hung-up');
    },

    /** Goes along when the other one moves the call of two into its circle. Answers whether the ring was that. */
    follow(roomId: string, ring: Ring): boolean {
      const session = running.session();
      // Without a settled session there is nothing to move, so the ring is answered as not being
      // an upgrade.
      if (!session || running.isOpening()) return false;
      const { mode, peers } = session.snapshot;
      const me = stay.userId;
      const target = stores.target.get();
      const call = {
        mode,
        directKey: directKey(me, ring.userId),
        peers: peers.map(({ userId }) => userId),
        roomId: target?.id ?? null,
        me,
      };
      if (!followsUpgrade({ ...ring, roomId }, call)) return false;
      if (adding) {
        // Both may try to move the call at once. `yieldsTo` picks who gives way; the one who
        // doesn't still answers true, since the ring has been dealt with.
        if (!yieldsTo(me, ring.userId)) return true; // the other one follows
        // Set before anything else happens, so that the waiting `add` finds itself unwanted when
        // it resumes and doesn't move the call a second time.
        adding.hasYielded = true;
        stop(adding.ring, 'hung-up');
      }
      world.finished.finish(ring.ringId, ring);
      // Sent without waiting, and a failure is ignored: the move goes ahead either way.
      void world.sendRing(roomId, { kind: 'accept', ringId: ring.ringId, userId: me }).catch(() => {});
      const people = peopleIn(ring.people).filter(({ userId }) => userId !== me);
      const name = roomOf(roomId)?.name ?? target?.name ?? '';
      // The user's own camera decides, not the kind that the ring names.
      const kind = session.snapshot.cameraOn ? 'video' : 'audio';
      const host = { userId: ring.userId, name: ring.name };
      move({ id: roomId, name, group: true, people }, kind, 'callee', host).catch(reported('call.followUpgrade'));
      return true;
    },
  };
}

export type Adding = ReturnType<typeof createAdding>;
