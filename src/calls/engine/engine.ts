import type { RingWire } from '@/backend/models/ring';
import { reported } from '@/backend/client/report';
import type { Calls } from '../CallContext';
import { RouteQueue } from '../ring/RouteQueue';
import { idsIn, peopleIn } from '../ring/ringWire';
import { createAdding } from './adding';
import { followArrivals } from './arrivals';
import { createBlocked } from './blocked';
import type { CallStores } from './callStores';
import type { CallWorld, Stay } from './callWorld';
import { createDialling } from './dialling';
import { createIncoming } from './incoming';
import { createJournal } from './journal';
import { createMirror } from './mirror';
import { createOutgoing } from './outgoing';
import { createRingLines } from './ringLines';
import { createRoster } from './roster';
import { createRunning } from './running';

/** What `Calls` can do while somebody is signed in. */
export type CallEngine = Omit<Calls, keyof CallStores | 'dismissNotice'> & {
  /** Ends the call, and forgets all that belongs to its user. */
  leave(): void;
};

/** The calls of one person on this phone, from their arrival until they leave. */
export function createEngine(world: CallWorld, stores: CallStores, stay: Stay): CallEngine {
  const queue = new RouteQueue({ everyMs: 100, forMs: 15_000 });
  const go = (how: 'push' | 'replace', path: string) => queue.add(() => stay.go(how, path));
  const colours = new Map<string, string>();

  const roster = createRoster(stores.roster, stores.state.get, (userId) => blocked.has(userId));
  const journal = createJournal(stores);
  const outgoing = createOutgoing(world, stay, () => running.name());
  const running = createRunning(
    world,
    stores,
    stay,
    { roster, journal },
    {
      changed(state) {
        roster.follow();
        const linked = state.peers.filter(({ connected }) => connected).map(({ userId }) => userId);
        if (linked.length === 0) return;
        dialling.linked(linked);
        adding.linked(linked);
      },
      ended({ reason }) {
        adding.stopAll();
        dialling.stop(reason === 'unanswered' ? 'unanswered' : 'hung-up');
        roster.reset();
      },
    },
  );
  const blocked = createBlocked(world, stores.blocked, (userId, isBlocked) => {
    if (!isBlocked) stores.notice.set(null); // it may say that they are
    else if (stores.target.get()?.toUser === userId) running.session()?.end('hung-up');
    else running.session()?.dropUser(userId);
  });
  const adding = createAdding(world, stores, stay, { roster, running, outgoing, blocked: blocked.all });
  const incoming = createIncoming(world, stores, stay, {
    roster,
    journal,
    running,
    isBlocked: blocked.has,
    follow: adding.follow,
    go,
    colourOf: (roomId) => colours.get(roomId),
    changed: () => mirror.follow(),
  });
  const lines = createRingLines(world, stay, hear);
  const dialling = createDialling(world, stores, stay, {
    roster,
    journal,
    running,
    outgoing,
    ringing: incoming.current,
    isAccepting: incoming.isAccepting,
    isBlocked: blocked.has,
    accept: incoming.accept,
    refuse: incoming.refuse,
    hasLine: lines.has,
    go,
    changed: () => mirror.follow(),
  });
  const mirror = createMirror(world, stores, () => ({
    progress: dialling.progress,
    isUnderWay: dialling.ring !== null || incoming.isAccepting(),
  }));

  function hear(roomId: string, roomName: string, message: RingWire) {
    if (message.kind === 'accept' || message.kind === 'decline') return hearAnswer(message);
    if (message.kind === 'ring') hearAdded(message);
    if (message.kind === 'cancel') roster.missOther(message.ringId);
    incoming.hear(roomId, roomName, message);
  }

  /** Another member rings people into the call that this phone is in. */
  function hearAdded({ ringId, userId, callKey, people, to }: Extract<RingWire, { kind: 'ring' }>) {
    const isOnCall = stores.state.get()?.peers.some((peer) => peer.userId === userId && peer.connected);
    if (!isOnCall || running.session()?.callKey !== callKey) return;
    const wanted = idsIn(to).filter((id) => id !== stay.userId && !blocked.has(id));
    roster.ringOther(
      ringId,
      peopleIn(people).filter((person) => wanted.includes(person.userId)),
    );
  }

  /** Somebody answers a ring of the user's. Only whoever was rung can. */
  function hearAnswer(message: Extract<RingWire, { kind: 'accept' | 'decline' }>) {
    const { ringId, userId, kind } = message;
    if (userId === stay.userId || blocked.has(userId)) return;
    const dialled = dialling.ring?.ringId === ringId ? dialling.ring : null;
    const ring = dialled ?? adding.ringOf(ringId);
    const status = kind === 'decline' && message.busy ? 'busy' : 'declined';
    if (!ring) {
      if (kind === 'accept') return;
      // Another member has rung them into this call, or into one that this phone hasn't answered yet.
      if (stores.state.get()?.mode === 'group') roster.set(userId, status);
      else roster.refuse(ringId, userId, status);
      return;
    }
    if (!ring.to.includes(userId)) return;
    outgoing.settle(ring, userId);
    if (kind === 'accept') running.session()?.expectAnswer();
    else if (ring.mode === 'group') roster.set(userId, status);
    if (dialled) dialling.hear(dialled, message);
    else adding.hear(ring);
  }

  /** A call goes with its room. */
  let known = new Set<string>();
  function followRooms() {
    const ids = new Set(stay.rooms.get().map(({ id }) => id));
    const target = stores.target.get();
    if (target && stay.hasRooms() && known.has(target.id) && !ids.has(target.id)) running.session()?.end('hung-up');
    known = ids;
  }

  const { telecom } = world;
  const releases = [
    stay.rooms.subscribe(followRooms),
    telecom.onTelecom((asked) => {
      if (asked === 'answer') incoming.accept().catch(reported('telecom.answer'));
      else if (asked === 'reject') incoming.decline();
      else running.session()?.setHeld(asked === 'hold');
    }),
    telecom.onTelecomAudio((report) => running.session()?.telecomAudio(report)),
    followArrivals(world, stores, stay, {
      incoming,
      lineStatus: lines.status,
      roomName: lines.nameOf,
      colours,
      go,
    }),
  ];
  followRooms();

  return {
    dial: dialling.dial,
    joinPlan: dialling.joinPlan,
    accept: incoming.accept,
    decline: incoming.decline,
    end: (reason) => running.session()?.end(reason),
    endIf(key, reason) {
      if (key === stores.sessionKey.get()) running.session()?.end(reason);
    },
    setMuted: (on) => running.session()?.setMuted(on),
    setCamera: async (on) => running.session()?.setCamera(on) ?? false,
    setScreen: async (on) => running.session()?.setScreen(on) ?? false,
    setSpeaker: (on) => running.session()?.setSpeaker(on),
    switchCamera: () => running.session()?.switchCamera(),
    setInWindow: (on) => running.session()?.setInWindow(on),
    setRoute: (route) => running.session()?.setRoute(route),
    bluetoothAllowed: async () => (await world.permissions.read('bluetooth')).granted,
    async allowBluetooth() {
      if (telecom.knowsHeadsets() && telecom.bluetoothHeadset() === null) return 'none';
      const { read, ask } = world.permissions;
      if (!(await read('bluetooth')).granted && !(await ask('bluetooth')).granted) return 'refused';
      const session = running.session();
      if (session && !session.snapshot.routes.includes('bluetooth')) session.reopenAudio();
      return 'ok';
    },
    addCandidates: adding.candidates,
    addPeople: adding.add,

    leave() {
      for (const release of releases) release();
      incoming.stop();
      queue.clear();
      running.close();
      dialling.stop();
      roster.reset();
      mirror.stop();
      blocked.stop();
      lines.close();
      journal.clear();
      stores.notice.set(null);
    },
  };
}
