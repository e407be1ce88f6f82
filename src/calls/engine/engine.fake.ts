/*
 * Builds complete engines on top of fake phones, so that tests can let them call one another in
 * one process. `phonesOf` makes the relay and says who is in which topic, and `phone` then adds
 * one device with its own stores and a world held in memory. Ring messages go through the relay,
 * while `wake` hands pushes to the listeners of each person it names. What a phone sounds, opens,
 * holds or tells its telecom service is collected for the tests to look at, and `changes` replaces
 * single parts of its world.
 */
import type { RingWire } from '@/backend/models/ring';
import { FinishedRings } from '@/backend/push/finishedRings';
import { createStore } from '@/store';
import type { Room, RoomMember } from '@/rooms/room';
import { asRingWire } from '../ring/ringWire';
import { type Carry, callWorld } from '../session/callWorld.fake';
import { createCallStores } from './callStores';
import type { CallWorld, Stay } from './callWorld';
import { createEngine } from './engine';

const idle = () => {};

/** Whole phones that ring one another through a relay, for a fake clock. Everybody is in all the rooms. */
export function phonesOf(userIds: string[], rooms: Room[], carry?: Carry) {
  const world = callWorld(carry);
  const pushes = new Map<string, Set<(data: unknown) => void>>();
  // Shared by all phones made here, so two phones of one person get different owners: a first Ben
  // ends in 1, a second in 2.
  let count = 0;

  for (const room of rooms) {
    for (const topic of [`ring:${room.id}`, `call:group:${room.id}`]) world.people.set(topic, userIds);
  }
  for (const one of userIds) {
    // The comparison takes each pair once, with the lower id first: Ann and Ben get one topic,
    // `call:dm:` with Ann's id before Ben's.
    for (const other of userIds) if (one < other) world.people.set(`call:dm:${one}:${other}`, [one, other]);
  }

  /** One more phone of somebody, with the app in front. */
  function phone(userId: string, changes: Partial<CallWorld> = {}) {
    const owner = `${userId}${++count}`;
    const own = world.phone(owner, userId);
    const stores = createCallStores();
    const sounds = new Set<string>();
    const paths: string[] = [];
    /** What the phone's telecom service is told of the user's own calls. */
    const told: string[] = [];
    const held = new Set<symbol>();
    // A name is in `sounds` from its start to its stop. Stopping what doesn't sound changes
    // nothing.
    const on = (name: string) => () => void sounds.add(name);
    const off = (name: string) => () => void sounds.delete(name);
    const allRooms = createStore(rooms);

    const phoneWorld: CallWorld = {
      phone: own.phone,
      road: own.road,
      finished: new FinishedRings(),
      sounds: { on: () => true, onChange: () => idle },
      tones: {
        startRingback: on('ringback'),
        stopRingback: off('ringback'),
        startRingtone: on('ringtone'),
        stopRingtone: off('ringtone'),
        playConnect: idle,
      },
      native: {
        ringNatively: () => true,
        cancelNativeRing: () => true,
        nativeRingOp: idle,
        // One word passes, so a test can offer intents that the phone disowns.
        nativeRingNonceOk: (nonce) => nonce === 'genuine',
        nativeRingOver: () => false,
        // With null, the routing of a push falls back on whether the fake phone is in front.
        nativeOnScreen: () => null,
        onScreenChange: () => idle,
      },
      notices: { showRing: idle, clearRing: async () => {} },
      telecom: {
        telecomRing: idle,
        telecomDial: () => void told.push('dial'),
        telecomAnswered: idle,
        telecomActive: () => void told.push('active'),
        telecomEndRing: idle,
        telecomEnd: () => void told.push('end'),
        telecomRoute: idle,
        onTelecom: () => idle,
        onTelecomAudio: () => idle,
        onNetworkChange: () => idle,
        knowsHeadsets: () => false,
        bluetoothHeadset: () => null,
      },
      permissions: {
        read: async () => ({ granted: true, mayAsk: true }),
        ask: async () => ({ granted: true, mayAsk: true }),
      },
      onPush(listener) {
        const heard = pushes.get(userId) ?? new Set();
        // `Set.add` returns the set itself, so this line adds the listener and stores the set in
        // one go. The key is the user, hence each phone of a person hears the push.
        pushes.set(userId, heard.add(listener));
        return () => void heard.delete(listener);
      },
      holdRealtime() {
        // Each hold has a symbol of its own, so letting go of one leaves the others in
        // `leftovers`.
        const hold = Symbol('hold');
        held.add(hold);
        return () => void held.delete(hold);
      },
      keepJsAwake: idle,
      ringLine(roomId, member, onMessage) {
        const close = world.hear(`ring:${roomId}@${member}`, member, (message) => {
          const heard = asRingWire(message);
          if (heard) onMessage(heard);
        });
        // Sending goes through `phoneWorld` at the time of the call, so a `sendRing` given in
        // `changes` is used here too.
        return { send: (message) => phoneWorld.sendRing(roomId, message), status: () => 'joined', close };
      },
      sendRing: (roomId: string, message: RingWire) => world.relay(owner, userId, `ring:${roomId}`, 'ring', message),
      ringOutcome: async () => null,
      async wake(body) {
        if (!('to' in body)) return 0;
        const heard = body.to.flatMap((person) => [...(pushes.get(person) ?? [])]);
        // Each delay from `carry` is one delivery: [5, 9] would bring the push twice. The
        // listeners are picked when it is sent, and their number is returned before they hear it.
        // `from` comes last, so the body can't name another sender.
        for (const ms of world.carry()) setTimeout(() => heard.forEach((hear) => hear({ ...body, from: userId })), ms);
        return heard.length;
      },
      darkUntil: async () => null,
      missedWhileDark: async () => {},
      roomMembers: async () =>
        userIds.map((id) => ({ userId: id, name: nameOf(id), isSelf: id === userId })) as RoomMember[],
      onBackOnline: () => idle,
      blockedUserIds: async () => [],
      onBlockChange: () => idle,
      noteState: idle,
      sendMessage: async () => {},
      ...changes,
    };
    const stay: Stay = {
      userId,
      name: () => nameOf(userId),
      rooms: allRooms,
      hasRooms: () => true,
      go: (_how, path) => void paths.push(path),
    };
    const engine = createEngine(phoneWorld, stores, stay);
    return {
      ...own,
      ...stores,
      ...engine,
      owner,
      userId,
      sounds,
      paths,
      told,
      allRooms,
      phase: () => stores.state.get()?.phase ?? null,
      // Cuts off the time of day, which would differ from run to run: 'Audio · 2m · 14:05' becomes
      // 'Audio · 2m'. The length stays, as it ends in a letter.
      details: () => stores.log.get().map(({ detail }) => detail.replace(/ · (yesterday )?[\d:]+$/, '')),
      /** What it would go on holding for ever. */
      leftovers: () => [...own.open, ...held, ...sounds],
    };
  }

  return { world, phone };
}

export type FakePhone = ReturnType<ReturnType<typeof phonesOf>['phone']>;

const nameOf = (userId: string) => userId.slice(0, 3);
