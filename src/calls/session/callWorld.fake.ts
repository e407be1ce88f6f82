import type { CallAudio } from '@/platform/sound/callAudio.types';
import type { SessionPhone } from './sessionCore';
import { type CallRoad, inboxName } from './callRoad';
import { RemovalGate } from './removalGate';
import { createSaying } from './saying';
import { fakeWebRtc } from './webrtc.fake';

/** No call sounds here. */
export const silentAudio: CallAudio = {
  soundsBehind: false,
  start: () => {},
  stop: () => {},
  onRoutes: () => () => {},
  onInterruption: () => () => {},
  choose: async (route) => ({ routes: [route], selected: route }),
  forceSpeaker: () => {},
  startRingback: () => {},
  stopRingback: () => {},
  startRingtone: () => {},
  stopRingtone: () => {},
};

/** What happens to a message on its way: how long each copy of it takes. None when it is lost. */
export type Carry = () => readonly number[];

type Heard = { userId: string; hear: (message: unknown) => void };

/** People with phones, and a relay between them that stamps who sends. For a fake clock. */
export function callWorld(carry: Carry = () => [20]) {
  const inboxes = new Map<string, Set<Heard>>();
  const cut = new Set<string>();
  /** Pairs of phones without a way between them, each as "one other". */
  const apart = new Set<string>();
  const world = {
    carry,
    /** Everything that was relayed, in the order in which it was sent. */
    relayed: [] as { topic: string; event: string; payload: Record<string, unknown> }[],
    inboxes: () => [...inboxes.values()].reduce((sum, held) => sum + held.size, 0),
    /** Who is told what is sent to a topic. */
    people: new Map<string, string[]>(),
    cut: (owner: string) => void cut.add(owner),
    mend: (owner: string) => void cut.delete(owner),
    part: (one: string, other: string) => void apart.add(`${one} ${other}`).add(`${other} ${one}`),
    join: () => apart.clear(),

    hear(name: string, userId: string, hear: (message: unknown) => void) {
      const heard = { userId, hear };
      const held = inboxes.get(name) ?? new Set();
      inboxes.set(name, held.add(heard));
      return () => void held.delete(heard);
    },

    /** Sends as the backend does: to the others of a topic, in the sender's name. */
    async relay(owner: string, userId: string, topic: string, event: string, payload: object): Promise<number> {
      if (cut.has(owner)) throw new Error('No network.');
      const stamps = { sender: userId, ...(event === 'ring' && { userId }) };
      const message = JSON.parse(JSON.stringify({ ...payload, ...stamps }));
      world.relayed.push({ topic, event, payload: message });
      const people = (world.people.get(topic) ?? []).filter((person) => person !== userId);
      for (const person of people) {
        for (const ms of world.carry()) {
          setTimeout(() => {
            for (const { hear } of inboxes.get(`${topic}@${person}`) ?? []) hear(structuredClone(message));
          }, ms);
        }
      }
      await new Promise((resolve) => setTimeout(resolve, 5));
      return people.length;
    },

    /** One phone of somebody. Its `open` holds what it has not let go of. */
    phone(owner: string, userId: string) {
      const media = fakeWebRtc(owner, {
        isOpen: (from, to) => !cut.has(from) && !cut.has(to) && !apart.has(`${from} ${to}`),
      });
      const phone: SessionPhone = {
        webrtc: media.webrtc,
        callAudio: silentAudio,
        foreground: { isInFront: () => true, onFrontChange: () => () => {} },
        telecomRoute: () => {},
        onNetworkChange: () => () => {},
        haptic: () => {},
      };
      const road: CallRoad = {
        ...createSaying((topic, event, payload) => world.relay(owner, userId, topic, event, Object(payload))),
        openInbox(callKey, member, hear) {
          let release = () => {};
          return {
            async join(onStatus) {
              release = world.hear(inboxName(callKey, member), member, (message) => {
                if (!cut.has(owner)) hear(message);
              });
              setTimeout(() => onStatus('SUBSCRIBED'), 10);
            },
            remove: async () => release(),
          };
        },
        leftInbox: () => undefined,
        gate: new RemovalGate(),
        prefetchRelays: async () => {},
        iceServers: () => [],
        checkRealtime: () => {},
      };
      return { ...media, phone, road };
    },
  };
  return world;
}
