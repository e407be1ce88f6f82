import { reported } from '@/backend/client/report';
import { declineLabel, type DeclineWords, type RingWire } from '@/backend/models/ring';
import { directKey, groupKey, isPushRingId } from '@/backend/push/ringPush';
import type { Calls, IncomingCall } from '../CallContext';
import { answersBusy } from '../ring/busy';
import { nativeRingOf, supersedes } from '../ring/handOver';
import { IncomingRing } from '../ring/IncomingRing';
import { RING_EVERY_MS, RING_FOR_MS } from '../ring/ringLimits';
import { RingSound } from '../ring/RingSound';
import { idsIn, peopleIn } from '../ring/ringWire';
import { createPreview, type Preview } from '../session/preview';
import type { CallStores } from './callStores';
import type { CallWorld, Stay } from './callWorld';
import { type Journal, targetOf } from './journal';
import type { Roster } from './roster';
import type { Running } from './running';

type Ring = Extract<RingWire, { kind: 'ring' }>;

type Parts = {
  roster: Roster;
  journal: Journal;
  running: Running;
  isBlocked(userId: string): boolean;
  /** Goes along when the ring moves the running call into its circle. */
  follow(roomId: string, ring: Ring): boolean;
  go(how: 'push' | 'replace', path: string): void;
  colourOf(roomId: string): string | undefined;
  /** An answer has led to a call, or to none. */
  changed(): void;
};

/** The one ring that this phone sounds for, wherever it came from. */
export function createIncoming(world: CallWorld, stores: CallStores, stay: Stay, parts: Parts) {
  const { native, notices, telecom, finished, tones } = world;
  const { running, journal, roster } = parts;
  const me = stay.userId;
  let accepting: ReturnType<Calls['accept']> | null = null;
  /** The ring that the running call has answered. Its caller may have given up by then. */
  let accepted: IncomingCall | null = null;
  /** The ring that was answered, until its call opens. */
  let opening: IncomingCall | null = null;
  let preview: Preview | null = null;

  const { callAudio, foreground } = world.phone;
  const isOnScreen = () => native.nativeOnScreen() ?? (callAudio.soundsBehind || foreground.isInFront());
  const sound = new RingSound<IncomingCall>(
    {
      startApp: tones.startRingtone,
      stopApp: tones.stopRingtone,
      toNative(ring) {
        const colour = parts.colourOf(ring.roomId);
        if (native.ringNatively({ ...nativeRingOf(ring), ...(colour && { colour }) })) return;
        const line = ring.mode === 'group' ? `is calling everyone in ${ring.roomName}` : 'is calling you';
        notices.showRing({ ...nativeRingOf(ring), line });
      },
      fromNative(ring) {
        native.nativeRingOp('taken', nativeRingOf(ring));
        void notices.clearRing(ring.ringId, ring.userId); // it sounds too
      },
      over: native.nativeRingOver,
    },
    (ring) => setTimeout(() => endedNatively(ring)),
    isOnScreen(),
  );
  const live = new IncomingRing<IncomingCall>(
    { start: (ring) => sound.start(ring), stop: () => sound.stop() },
    (ring) => over(ring, 'missed'),
    { forMs: RING_FOR_MS, quietMs: 3 * RING_EVERY_MS },
  );
  function look() {
    if (isOnScreen() && live.stale()) end('missed'); // behind other apps no timer has ended it
    sound.setOnScreen(isOnScreen());
  }
  const releases = [native.onScreenChange(look), foreground.onFrontChange(look)];

  const tell = (roomId: string, message: RingWire) => void world.sendRing(roomId, message).catch(() => {}); // reported

  function closePreview(): Promise<void> {
    const closing = preview?.close();
    preview = null;
    stores.preview.set(null);
    return closing ?? Promise.resolve();
  }

  /** Keeps it from coming back, and lets go of all that showed it. */
  function over(ring: IncomingCall, how: 'missed' | 'done') {
    finished.finish(ring.ringId, ring);
    stores.incoming.set(null);
    void closePreview();
    telecom.telecomEndRing();
    native.nativeRingOp(how, nativeRingOf(ring));
    void notices.clearRing(ring.ringId, ring.userId);
    if (how === 'missed') journal.writeRing(ring, 'missed');
  }

  function end(how: 'missed' | 'done'): IncomingCall | null {
    const ring = live.clear();
    if (ring) over(ring, how);
    return ring;
  }

  function endedNatively({ ringId }: IncomingCall) {
    const ring = live.current;
    if (ring?.ringId !== ringId) return;
    const wasDeclined = finished.has(ringId, ring); // from its notification
    live.clear();
    finished.finish(ringId, ring);
    stores.incoming.set(null);
    void closePreview();
    telecom.telecomEndRing();
    if (!wasDeclined) journal.writeRing(ring, 'missed');
  }

  function refuse({ roomId, ringId }: { roomId: string; ringId: string }) {
    tell(roomId, { kind: 'decline', ringId, userId: me, words: null, busy: true });
  }

  function take(roomId: string, roomName: string, ring: Ring, awaitRepeat: boolean) {
    const isDirect = stay.rooms.get().find(({ id }) => id === roomId)?.kind === 'direct';
    const { ringId, name, userId, callKind: kind, mode, callKey } = ring;
    const people = peopleIn(ring.people);
    const next = { ringId, roomId, roomName: isDirect ? '' : roomName, name, userId, kind, mode, callKey, people };
    live.take(next, { awaitRepeat });
    stores.incoming.set(next);
    telecom.telecomRing(ringId, name);
    if (kind === 'video' && mode === 'direct') showCaller(next);
    parts.go('push', '/call/ringing');
  }

  function showCaller({ callKey, userId: caller }: IncomingCall) {
    const mine = createPreview(world.phone.webrtc, world.road, {
      callKey,
      me,
      caller,
      device: `v${Math.random().toString(36).slice(2, 10)}`,
      onPicture: (picture) => preview === mine && stores.preview.set(picture),
    });
    preview = mine;
    mine.start().catch(reported('preview.start'));
  }

  /** The relay has brought the ring that a push told of. A push names nobody but the caller. */
  function adopt(ring: Ring): boolean {
    const held = live.current;
    if (!held || live.stale() || held.userId !== ring.userId || held.callKey !== ring.callKey) return false;
    const people = peopleIn(ring.people);
    const tellsMore = held.ringId === ring.ringId && people.length > 0 && held.people.length === 0;
    if (!tellsMore && !isPushRingId(held.ringId)) return false;
    const next: IncomingCall = {
      ...held,
      ringId: ring.ringId,
      kind: ring.callKind,
      name: ring.name || held.name,
      people: people.length > 0 ? people : held.people,
    };
    live.adopt(next);
    sound.rename(next);
    stores.incoming.set(next);
    return true;
  }

  function hearRing(roomId: string, roomName: string, ring: Ring, awaitRepeat: boolean) {
    const { ringId, userId, callKey, mode } = ring;
    if (!idsIn(ring.to).includes(me)) return;
    if (callKey !== (mode === 'direct' ? directKey(me, userId) : groupKey(roomId))) return;
    if (finished.has(ringId, ring) || parts.follow(roomId, ring)) return;
    if ((!awaitRepeat && adopt(ring)) || live.heard(ringId)) return;
    if (supersedes(live.current, ring)) end('missed');
    if (running.isStuck()) running.session()?.end('hung-up');
    if (live.stale()) end('missed');
    const current = running.session();
    if (current) {
      finished.finish(ringId, ring);
      if (answersBusy(callKey, current.callKey)) {
        refuse({ roomId, ringId });
        const missed = { ...ring, roomId, roomName, kind: ring.callKind, people: peopleIn(ring.people) };
        journal.writeRing(missed, 'missed');
      } else tell(roomId, { kind: 'accept', ringId, userId: me }); // the two find each other in the call itself
      return;
    }
    if (accepting || live.current) return;
    take(roomId, roomName, ring, awaitRepeat);
  }

  /** The caller has given up, also when this phone has just answered. */
  function cancelled(ringId: string, userId: string) {
    if (live.current?.ringId === ringId && live.current.userId === userId) end('missed');
    if (opening?.ringId === ringId && opening.userId === userId) {
      journal.writeRing(opening, 'missed');
      opening = null;
      return;
    }
    const call = running.session();
    if (!call || accepted?.ringId !== ringId || accepted.userId !== userId || accepted.callKey !== call.callKey) return;
    if (call.snapshot.role === 'caller') return; // the user has called back meanwhile
    if (call.snapshot.everConnected || call.snapshot.peers.some((peer) => peer.userId !== userId)) return;
    call.end('unanswered', { bye: false });
  }

  /** Opens the call that was answered. The preview hears over the same inbox, so it has to be gone by then. */
  async function open(ring: IncomingCall, kind: 'audio' | 'video'): ReturnType<Calls['accept']> {
    try {
      await closePreview();
      if (opening !== ring) {
        telecom.telecomEnd();
        return 'failed';
      }
      opening = null;
      const { mode, callKey } = ring;
      const people = ring.people.filter(({ userId }) => userId !== me);
      const isGroup = mode === 'group';
      roster.reset(isGroup ? people : [], isGroup ? { userId: ring.userId, name: ring.name } : undefined, ring.ringId);
      const target = targetOf({ ...ring, people });
      return (await running.open({ target, kind, mode, callKey, role: 'callee' })) === 'open' ? 'connected' : 'failed';
    } finally {
      accepting = null;
      parts.changed();
    }
  }

  return {
    current: (): IncomingCall | null => live.current,
    isAccepting: (): boolean => accepting !== null,
    sound,
    end,
    cancelled,

    /** Hears what a room's ring line, a push or the phone's own ring screen brings, but for answers to own rings. */
    hear(
      roomId: string,
      roomName: string,
      message: Exclude<RingWire, { kind: 'accept' | 'decline' }>,
      awaitRepeat = false,
    ): void {
      const { ringId, userId } = message;
      if (userId === me || parts.isBlocked(userId)) return;
      if (message.kind === 'ring') return hearRing(roomId, roomName, message, awaitRepeat);
      if (message.kind === 'cancel') {
        native.cancelNativeRing({ kind: 'call-cancel', roomId, ringId, from: userId });
        void notices.clearRing(ringId, userId);
        finished.cancel(ringId, userId);
        return cancelled(ringId, userId);
      }
      const ring = live.current;
      if (ring?.ringId === ringId && ring.userId === userId && message.by === me) end('done');
    },

    accept(kind?: 'audio' | 'video'): ReturnType<Calls['accept']> {
      const ring = live.current;
      if (accepting) return accepting;
      if (!ring || running.session()) return Promise.resolve('failed');
      telecom.telecomAnswered();
      accepted = opening = ring;
      accepting = open(ring, kind ?? ring.kind); // first, so that the phone stays awake from the ring to the call
      end('done');
      tell(ring.roomId, { kind: 'accept', ringId: ring.ringId, userId: me });
      return accepting;
    },

    decline(words?: DeclineWords): void {
      const ring = end('done');
      if (!ring) return;
      tell(ring.roomId, { kind: 'decline', ringId: ring.ringId, userId: me, words: words ?? null });
      journal.writeRing(ring, 'declinedByMe');
      const room = words && stay.rooms.get().find(({ id }) => id === ring.roomId);
      if (!room) return;
      world.sendMessage(room.id, room.memberId, declineLabel(words)).catch(reported('call.declineMessage'));
    },

    /** Declines because the user is about to call somebody else. */
    refuse(): void {
      const ring = end('missed');
      if (ring) refuse(ring);
    },

    stop(): void {
      opening = null;
      live.clear();
      stores.incoming.set(null);
      void closePreview();
      for (const release of releases) release();
    },
  };
}

export type Incoming = ReturnType<typeof createIncoming>;
