import { inTime } from '@/backend/client/inTime';
import { report } from '@/backend/client/report';
import type { Candidate, Description, PeerOptions } from '@/platform/sound/webrtc.types';
import type { CallRoad } from './callRoad';
import { type CallSignal, plainCandidate, type Said } from './callSignal';
import { CallCancelled } from './joinInbox';
import type { Link } from './link';
import type { SessionCore } from './sessionCore';
import { tuneOpus } from './tuneOpus';

type Heard<Kind extends Said['kind']> = Extract<CallSignal, { kind: Kind }>;

/** A call goes on without relays rather than wait for them. */
const RELAYS_WAIT_MS = 2_000;

type Events = {
  /** Settles when the call has the relays that it asked for as it began. */
  relays(): Promise<void>;
  /** An offer or an answer has gone out or come in. */
  negotiating(): void;
  /** The link's slot for pictures has come up. */
  slot(link: Link): void;
  /** Something that the other side has said can't be used. */
  failed(link: Link): void;
};

export const peerOptions = (road: CallRoad): PeerOptions => ({
  iceServers: road.iceServers(),
  bundlePolicy: 'max-bundle',
});

/** Agrees with the other side of a link on how to connect: offers, answers and candidates. */
export function createNegotiation(core: SessionCore, road: CallRoad, callKey: string, events: Events) {
  let turn = 0;
  /** The turn of each device's latest offer, also of one to a link that is gone. */
  const heardTurns = new Map<string, number>();

  /** Runs what may fail because of what the other side said. */
  async function attempt(link: Link, work: () => Promise<void>) {
    try {
      await link.inOrder(async () => {
        if (core.links.get(link.device) === link) await work();
      });
    } catch (error) {
      if (error instanceof CallCancelled || core.isOver()) return;
      report(error, 'call.signal');
      events.failed(link);
    }
  }

  /** Makes this side's description and sends it. Its candidates follow once it is out. */
  async function describe(link: Link, kind: 'offer' | 'answer', make: () => Promise<Description>) {
    let out = () => {};
    link.described = new Promise((resolve) => (out = resolve));
    try {
      const made = await make();
      core.still();
      const sdp = tuneOpus(made.sdp);
      await link.connection.setLocalDescription({ type: kind, sdp });
      core.still();
      events.negotiating();
      void say(link, kind, sdp).then(out);
    } catch (error) {
      out();
      throw error;
    }
  }

  /** Gives the connection its relays first: making a description begins the search for ways to this phone. */
  async function prepare({ connection }: Link) {
    await inTime(events.relays(), RELAYS_WAIT_MS).catch(() => {});
    core.still();
    connection.setConfiguration(peerOptions(road));
  }

  const say = (link: Link, kind: 'offer' | 'answer', sdp: string) =>
    road.say(callKey, { kind, from: core.me.device, to: link.device, sdp, turn: link.turn });

  function sayAgain(link: Link) {
    const { localDescription } = link.connection;
    if (localDescription) void say(link, localDescription.type, localDescription.sdp);
  }

  async function hold(link: Link, description: Description) {
    await link.connection.setRemoteDescription(description);
    core.still();
    link.heardTurn = link.turn;
    const early = link.early.filter((one) => one.turn === link.turn);
    link.early = [];
    for (const { candidate } of early) await add(link, candidate);
  }

  /** A link that works can do without one more way to it. */
  async function add(link: Link, candidate: Candidate) {
    await link.connection.addIceCandidate(candidate).catch((error: unknown) => {
      if (!link.everUp) throw error;
      report(error, 'call.signal');
    });
  }

  /** Takes the slot for pictures in the other side's offer for this side's own, too. */
  function takeSlot(link: Link) {
    if (link.videoSlot) return;
    const transceivers = link.connection.getTransceivers();
    const offered = transceivers.find(({ sender, receiver }) => receiver.track?.kind === 'video' && !sender.track);
    if (!offered) return;
    offered.direction = 'sendrecv';
    link.videoSlot = offered.sender;
    events.slot(link);
  }

  return {
    /** Tells the other side each way to this phone. */
    watch(link: Link): void {
      const found: Record<string, number> = {};
      link.connection.addEventListener('icecandidate', ({ candidate }) => {
        if (!candidate?.candidate) {
          if (!candidate) console.log(`[velmora] ice routes found: ${JSON.stringify(found)}`);
          return;
        }
        const type = / typ (\w+)/.exec(candidate.candidate)?.[1] ?? 'unknown';
        found[type] = (found[type] ?? 0) + 1;
        const route = plainCandidate(candidate);
        void link.described.then(() => {
          if (core.isOver()) return;
          const said = {
            kind: 'ice',
            from: core.me.device,
            to: link.device,
            candidate: route,
            turn: link.turn,
          } as const;
          void road.sayAside(callKey, said);
        });
      });
    },

    /** Makes the link's first offer. It may have come before the other side had a link, and then goes out once more. */
    offer: (link: Link): Promise<void> =>
      attempt(link, async () => {
        if (link.turn > 0) return link.everUp || link.heardTurn > 0 ? undefined : sayAgain(link);
        await prepare(link);
        link.turn = ++turn;
        await describe(link, 'offer', () => link.connection.createOffer());
      }),

    /** Looks for new ways between the two phones, over the relays that are there now. */
    restart: (link: Link): Promise<void> =>
      link
        .inOrder(async () => {
          if (core.isOver() || !link.everUp || core.links.get(link.device) !== link) return;
          // The last offer or its answer was lost.
          if (link.connection.signalingState !== 'stable') return sayAgain(link);
          link.restartedAt = Date.now();
          link.connection.setConfiguration(peerOptions(road));
          link.turn = ++turn;
          await describe(link, 'offer', () => link.connection.createOffer({ iceRestart: true }));
        })
        .catch((error: unknown) => {
          if (!(error instanceof CallCancelled)) report(error, 'call.iceRestart');
        }),

    hearOffer: (link: Link, { sdp, turn: offered }: Heard<'offer'>): Promise<void> =>
      attempt(link, async () => {
        const latest = heardTurns.get(link.device) ?? 0;
        const next = offered ?? latest + 1;
        if (next === link.heardTurn) return sayAgain(link); // the answer was lost
        if (next <= latest || link.offers) return;
        await prepare(link);
        heardTurns.set(link.device, next);
        link.turn = next;
        await hold(link, { type: 'offer', sdp });
        takeSlot(link);
        await describe(link, 'answer', () => link.connection.createAnswer());
      }),

    hearAnswer: (link: Link, { sdp, turn: answered = link.turn }: Heard<'answer'>): Promise<void> =>
      attempt(link, async () => {
        if (answered !== link.turn || link.connection.signalingState !== 'have-local-offer') return;
        await hold(link, { type: 'answer', sdp });
        events.negotiating();
      }),

    hearCandidate: (link: Link, { candidate, turn: of }: Heard<'ice'>): Promise<void> =>
      attempt(link, async () => {
        const described = of ?? (link.heardTurn || link.turn);
        if (described < link.heardTurn) return;
        if (described === link.heardTurn && described > 0) await add(link, candidate);
        else link.early.push({ candidate, turn: described });
      }),
  };
}

export type Negotiation = ReturnType<typeof createNegotiation>;
