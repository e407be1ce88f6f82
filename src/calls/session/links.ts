import { report } from '@/backend/client/report';
import type { Stream } from '@/platform/sound/webrtc.types';
import { createTurns } from '@/turns';
import type { CallRoad } from './callRoad';
import type { CallPeer } from './callState';
import { isUp, type Link, offersTo } from './link';
import { type Negotiation, peerOptions } from './negotiation';
import type { SessionCore } from './sessionCore';

const DISCONNECT_GRACE_MS = 8_000;
/** How long a link may take to come up before a person's other phone takes its place. */
const SLOW_MS = 5_000;

type Events = {
  /** The link is connected, for the first time or again. */
  up(link: Link, isFirst: boolean): void;
  /** A link that was connected no longer is. */
  broken(link: Link): void;
  /** A link has never come up, and won't. */
  failed(link: Link): void;
  closed(link: Link): void;
};

type Person = { device: string; userId: string; name: string };

/** The connections to the other devices: one a person, and in a one-to-one call one in all. */
export function createLinks(core: SessionCore, links: Map<string, Link>, road: CallRoad, events: Events) {
  const { webrtc } = core.phone;

  /** Shows the others as they are now. */
  function publish() {
    const peers = [...links.values()].map(({ peer }) => peer);
    const isSeen = peers.some(({ cameraOn, stream }) => cameraOn && (stream?.getVideoTracks().length ?? 0) > 0);
    core.set({
      peers,
      remote: peers.find(({ stream }) => stream)?.stream ?? null,
      videoUsed: core.state().videoUsed || isSeen,
    });
  }

  function show(link: Link, fields: Partial<CallPeer>) {
    link.peer = { ...link.peer, ...fields };
    publish();
  }

  /** Forgets a link without a word to anybody. */
  function close(link: Link) {
    if (links.get(link.device) !== link) return;
    links.delete(link.device);
    if (link.grace) clearTimeout(link.grace);
    if (link.recovering) clearInterval(link.recovering.tick);
    link.connection.close();
    if (link.peer.stream) webrtc.releaseStream(link.peer.stream);
    events.closed(link);
    publish();
  }

  /** Whether another phone of the same person may take the link's place. */
  const isReplaceable = (link: Link) =>
    link.everUp ? !isUp(link) || link.recovering !== null : Date.now() - link.madeAt >= SLOW_MS;

  /** The link to another phone of that person, if that one works. */
  function holder({ device, userId }: Person): Link | undefined {
    const { mode } = core.state();
    return [...links.values()].find(
      (link) => link.device !== device && (link.userId === userId || mode === 'direct') && !isReplaceable(link),
    );
  }

  function listen(link: Link, negotiation: Negotiation) {
    const { connection } = link;
    negotiation.watch(link);
    connection.addEventListener('track', ({ track }) => {
      link.received.push(track);
      if (track.kind === 'audio' && isHeld()) track.enabled = false;
      const before = link.peer.stream;
      // A phone can't be told which stream a track belongs to, and its views show a changed stream only when it is new.
      show(link, { stream: webrtc.createStream(link.received) });
      if (before) webrtc.releaseStream(before);
    });
    const hear = () => {
      if (links.get(link.device) !== link) return;
      const { iceConnectionState: ice, connectionState: whole } = connection;
      if (isUp(link) || whole === 'connected') {
        if (link.grace) clearTimeout(link.grace);
        link.grace = null;
        const isFirst = !link.everUp;
        link.everUp = true;
        if (isFirst) show(link, { connected: true });
        events.up(link, isFirst);
      } else if (ice === 'failed' || whole === 'failed') {
        if (link.everUp) events.broken(link);
        else events.failed(link);
      } else if (ice === 'disconnected') {
        if (link.everUp) events.broken(link);
        else link.grace ??= setTimeout(() => events.failed(link), DISCONNECT_GRACE_MS);
      }
    };
    connection.addEventListener('iceconnectionstatechange', hear);
    connection.addEventListener('connectionstatechange', hear);
  }

  let held = false;
  const isHeld = () => held;

  return {
    publish,
    show,
    close,
    holder,

    /** The link to a device: the one there is, or a new one in place of any that no longer serves that person. */
    to(person: Person, negotiation: Negotiation): Link | null {
      const existing = links.get(person.device);
      if (existing || core.isOver()) return existing ?? null;
      const { local } = core;
      if (!local || person.userId === core.me.userId || holder(person)) return null;
      for (const link of links.values()) {
        if (link.userId === person.userId || core.state().mode === 'direct') close(link);
      }

      const connection = webrtc.createPeer(peerOptions(road));
      const link: Link = {
        device: person.device,
        userId: person.userId,
        connection,
        peer: { ...person, stream: null, connected: false, cameraOn: true },
        videoSlot: null,
        everUp: false,
        offers: offersTo(core.me.device, person.device),
        madeAt: Date.now(),
        turn: 0,
        heardTurn: 0,
        early: [],
        inOrder: createTurns(),
        described: Promise.resolve(),
        received: [],
        grace: null,
        recovering: null,
        restartedAt: 0,
      };
      addTracks(link, local);
      links.set(link.device, link);
      listen(link, negotiation);
      publish();
      return link;
    },

    /** Sets whether the others are heard, also those who come later. */
    setHeld(on: boolean): void {
      held = on;
      for (const { received } of links.values()) {
        for (const track of received) if (track.kind === 'audio') track.enabled = !on;
      }
    },
  };
}

/**
 * The side that offers has a place for pictures in its offer from the start, so that cameras and screens come and go
 * without another one. The other side takes that place over: one of its own would not be matched with it.
 */
function addTracks(link: Link, local: Stream) {
  for (const track of local.getTracks()) {
    const sender = link.connection.addTrack(track, local);
    if (track.kind === 'video') link.videoSlot = sender;
  }
  if (link.videoSlot || !link.offers) return;
  try {
    link.videoSlot = link.connection.addTransceiver('video', { direction: 'sendrecv', streams: [local] }).sender;
  } catch (error) {
    report(error, 'call.videoSlot');
  }
}

export type Links = ReturnType<typeof createLinks>;
