/*
 * Plays the media side of phones in memory, so that calls between them can be tested without a
 * browser or a network. Descriptions are JSON that names the peer who made them, and through the
 * shared map of peers each side finds the other by that name. Once descriptions and candidates
 * have gone both ways, a timer in each peer compares what the two know of one another, asks
 * whether the way is open, and moves the connection's state accordingly. Tracks, peers and created
 * streams are noted in one set per phone, where a test can see what is still held.
 */
import { createListeners } from '@/listeners';
import type {
  Description,
  Direction,
  Peer,
  PeerEvents,
  Sender,
  Stream,
  Track,
  Transceiver,
  WebRtc,
} from '@/platform/sound/webrtc.types';

/**
 * The time between two checks of the way, so a connection comes up at the first check after all is
 * in place, not at once.
 */
const CONNECT_MS = 40;
/**
 * Both limits count from the first check that failed. With a haste of 10, a cut way is noticed
 * after about 500 ms and given up after about 2 seconds.
 */
const NOTICE_MS = 5_000;
const FAIL_MS = 20_000;

/** The way between phones, which a test can cut. With `haste` a broken one is noticed so many times sooner. */
export type Ways = { isOpen(from: string, to: string): boolean; haste?: number };

/**
 * Shared by tracks, streams and peers of all phones, so no two ids are the same within a test
 * file.
 */
let count = 0;
/**
 * A closed peer stays in here, so that the other side can still look it up and read that it is
 * closed.
 */
const everyPeer = new Map<string, FakePeer>();
const noStats = { forEach: () => {} };

class FakeTrack extends EventTarget implements Track {
  readonly id = `track ${++count}`;
  readyState = 'live';
  enabled = true;
  /**
   * A remote track belongs to a receiver and was not opened by this phone, so it is left out of
   * the set of things to let go of.
   */
  constructor(
    readonly kind: string,
    private readonly open: Set<unknown>,
    isRemote = false,
  ) {
    super();
    if (!isRemote) open.add(this);
  }
  stop() {
    this.readyState = 'ended';
    this.open.delete(this);
  }
}

class FakeStream implements Stream {
  /**
   * A stream does not enter the open set by itself: of opened media only the tracks count, while
   * createStream adds its stream.
   */
  readonly id = `stream ${++count}`;
  private tracks: Track[];
  constructor(tracks: readonly Track[]) {
    this.tracks = [...tracks];
  }
  getTracks = () => [...this.tracks];
  getAudioTracks = () => this.tracks.filter(({ kind }) => kind === 'audio');
  getVideoTracks = () => this.tracks.filter(({ kind }) => kind === 'video');
  addTrack = (track: Track) => void this.tracks.push(track);
  removeTrack = (track: Track) => void (this.tracks = this.tracks.filter((other) => other !== track));
}

/**
 * A line is wasAdded when it came from addTransceiver, and isAgreed once a remote description has
 * been matched with it. The order of lines is the order of media in the descriptions.
 */
type Line = Transceiver & { kind: string; wasAdded: boolean; isAgreed: boolean };

/** What a description says: who made it, in which generation, and which kinds of media it has in order. */
type Said = { peer: string; generation: number; of: number; lines: string[]; routes: string[] };

/**
 * A connection that behaves as a browser's: descriptions only in their order, a transceiver that was added for itself
 * never matched with the other side's, a way that breaks noticed late, and found again only with new candidates.
 */
class FakePeer implements Peer {
  readonly id = `peer ${++count}`;
  connectionState: Peer['connectionState'] = 'new';
  iceConnectionState: Peer['iceConnectionState'] = 'new';
  iceGatheringState: Peer['iceGatheringState'] = 'new';
  signalingState = 'stable';
  localDescription: Description | null = null;
  remoteDescription: Description | null = null;
  private lines: Line[] = [];
  /**
   * Goes up with each set of candidates. It is 0 until the first local description is set, and
   * candidates carry it, so that those of an earlier round no longer count.
   */
  private generation = 0;
  private other: Said | null = null;
  private candidates = new Set<string>();
  private readonly events = createListeners<[event: keyof PeerEvents, data: unknown]>();
  private watch: ReturnType<typeof setInterval> | undefined;
  private brokenSince: number | null = null;

  constructor(
    readonly owner: string,
    private readonly ways: Ways,
    private readonly open: Set<unknown>,
  ) {
    everyPeer.set(this.id, this);
    open.add(this);
  }

  addEventListener: Peer['addEventListener'] = (event, listener) => {
    this.events.add((told, data) => {
      if (told === event) listener(data as never);
    });
  };

  private line(kind: string, track: Track | null, direction: Direction, wasAdded: boolean): Line {
    // Sender and getter share this variable, so replaceTrack swaps the track without a new
    // description and without touching the line.
    let sent = track;
    const sender: Sender = {
      get track() {
        return sent;
      },
      replaceTrack: async (next) => void (sent = next),
      // There are no encodings before a local description is set, so code that wants to change
      // them has to wait for that.
      getParameters: () => ({ encodings: this.localDescription ? [{}] : [] }),
      setParameters: async () => {},
      getStats: async () => noStats,
    };
    const receiver = { track: new FakeTrack(kind, this.open, true), getStats: async () => noStats };
    const line: Line = { kind, wasAdded, isAgreed: false, sender, receiver, direction };
    this.lines.push(line);
    return line;
  }

  addTrack: Peer['addTrack'] = (track) => this.line(track.kind, track, 'sendrecv', false).sender;
  addTransceiver: Peer['addTransceiver'] = (source, { direction }) =>
    typeof source === 'string'
      ? this.line(source, null, direction, true)
      : this.line(source.kind, source, direction, true);
  getTransceivers = () => this.lines;
  getSenders = () => this.lines.map(({ sender }) => sender);
  getReceivers = () => this.lines.map(({ receiver }) => receiver);
  private packets = 0;
  /** Packets come for as long as the way is open. */
  getStats: Peer['getStats'] = async () => {
    // The other side is known only from its description, so before one has come there is no way
    // and the count stays at 0.
    const other = this.other && everyPeer.get(this.other.peer);
    const isOpen = other && other.connectionState !== 'closed' && this.ways.isOpen(this.owner, other.owner);
    // The clock serves as a count that grows for as long as the way is open. Once it is cut, the
    // last value stays, which looks like packets that have stopped coming.
    if (isOpen) this.packets = Date.now();
    return { forEach: (each) => each({ type: 'inbound-rtp', packetsReceived: this.packets }, 'sound') };
  };
  setConfiguration = () => {};

  private living() {
    if (this.connectionState === 'closed') throw new Error('The connection is closed.');
  }

  createOffer: Peer['createOffer'] = async (options) => {
    this.living();
    // The first offer gets generation 1. A later one keeps the current number unless iceRestart
    // asks for the next, so adding media alone brings no new candidates. The number is taken over
    // only in setLocalDescription.
    const generation = this.generation + (options?.iceRestart || !this.generation ? 1 : 0);
    return this.describe('offer', generation, 0);
  };
  createAnswer: Peer['createAnswer'] = async () => {
    this.living();
    if (this.signalingState !== 'have-remote-offer' || !this.other) throw new Error('There is nothing to answer.');
    // An answer takes a new generation each time and names that of the offer it belongs to, by
    // which the other side can tell a late answer from the right one.
    return this.describe('answer', this.generation + 1, this.other.generation);
  };
  private describe(type: Description['type'], generation: number, of: number): Description {
    const lines = this.lines.map(({ kind }) => kind);
    return { type, sdp: JSON.stringify({ peer: this.id, generation, of, lines, routes: [] } satisfies Said) };
  }

  async setLocalDescription(description: Description) {
    this.living();
    const isAnswer = description.type === 'answer';
    // An answer is accepted only while an offer of the other side waits, and an offer only while
    // none does.
    if (isAnswer !== (this.signalingState === 'have-remote-offer')) throw new Error(`Not in ${this.signalingState}.`);
    await tick();
    // The peer may have been closed during the wait, and must not come back to life with a new
    // state or a new timer.
    this.living();
    this.localDescription = description;
    this.signalingState = isAnswer ? 'stable' : 'have-local-offer';
    const { generation } = JSON.parse(description.sdp) as Said;
    // The same generation means the same candidates, so nothing is to be found anew and the
    // running watch goes on.
    if (generation === this.generation) return;
    this.generation = generation;
    const candidate = `${this.id} ${generation} typ host`;
    // The candidate comes after the description has been set, as a separate event. Whoever sends
    // the description at once has to send the candidate after it.
    setTimeout(() => {
      // What is found is also written into the description.
      const sdp = JSON.stringify({ ...JSON.parse(description.sdp), routes: [candidate] });
      // Only if no later description has taken its place in the meantime.
      if (this.localDescription === description) this.localDescription = { ...description, sdp };
      this.events.tell('icecandidate', { candidate: { candidate, sdpMid: '0', sdpMLineIndex: 0 } });
    });
    this.look();
  }

  async setRemoteDescription({ type, sdp }: Description) {
    this.living();
    const expected = type === 'answer' ? 'have-local-offer' : 'stable';
    if (this.signalingState !== expected) throw new Error(`No ${type} in ${this.signalingState}.`);
    const said = JSON.parse(sdp) as Said;
    // With a restart under way, an answer to generation 1 no longer fits once this side stands at
    // 2.
    if (type === 'answer' && said.of !== this.generation) throw new Error('The answer is for another offer.');
    // A peer stays with the first one it heard from. A phone that begins again with a new
    // connection needs a new peer on this side too.
    if (this.other && this.other.peer !== said.peer) throw new Error('Another connection has this one already.');
    await tick();
    this.living();
    this.other = said;
    // A description that is read late already has its candidate in it, so it works without a
    // separate addIceCandidate.
    for (const route of said.routes) this.candidates.add(route);
    this.remoteDescription = { type, sdp };
    // Has to come before match, which tells an offer from an answer by this state.
    this.signalingState = type === 'answer' ? 'stable' : 'have-remote-offer';
    this.match(said.lines);
    this.look();
  }

  /** An offer's media find the tracks that were added before it came, and nothing else of this side. */
  private match(kinds: string[]) {
    const free = this.lines.filter(({ isAgreed }) => !isAgreed);
    const known = this.lines.length - free.length;
    // Lines agreed earlier stand first in the description. With two of them and the kinds audio,
    // video, video, only the last one is matched here.
    for (const kind of kinds.slice(known)) {
      const isOffer = this.signalingState === 'have-remote-offer';
      // For an offer, a line from addTransceiver is passed over and a new one is made. For an
      // answer it does count, since this side offered it itself.
      const index = free.findIndex((line) => line.kind === kind && !(isOffer && line.wasAdded));
      // Without a match nothing is cut out of the free lines, and a new line that only receives
      // takes its place.
      const line = free.splice(index, index < 0 ? 0 : 1)[0] ?? this.line(kind, null, 'recvonly', false);
      line.isAgreed = true;
      const { track } = line.receiver;
      // Told from a timer, so the listeners hear of the track only after the state has been
      // settled.
      setTimeout(() => this.events.tell('track', { track, streams: [] }));
    }
  }

  async addIceCandidate({ candidate }: { candidate: string }) {
    this.living();
    // Candidates that arrive before the description are refused, so the caller has to keep them
    // until it is set.
    if (!this.remoteDescription) throw new Error('There is no description yet.');
    this.candidates.add(candidate);
    this.look();
  }

  /** Begins to try, or to watch the way that was found. */
  private look() {
    // Starts one timer at most, however often descriptions and candidates come in.
    this.watch ??= setInterval(() => this.check(), CONNECT_MS);
  }

  private check() {
    const other = this.other && everyPeer.get(this.other.peer);
    const isFound =
      this.signalingState === 'stable' &&
      other?.connectionState !== 'closed' &&
      this.candidates.has(`${other?.id} ${this.other?.generation} typ host`);
    // The way is asked for in the direction from this phone to the other, so a test can cut one
    // side alone.
    const isOpen = isFound && other && this.ways.isOpen(this.owner, other.owner) && other.hears(this);
    const now = Date.now();
    if (isOpen) {
      this.brokenSince = null;
      return this.become('connected');
    }
    // Keeps the moment of the first failed check. An exchange of descriptions also fails the check
    // while it is not stable, but changes nothing if it ends before the notice limit.
    this.brokenSince ??= now;
    if (this.iceConnectionState === 'new') this.become('checking');
    const brokenFor = (now - this.brokenSince) * (this.ways.haste ?? 1);
    // A connection that never came up goes from checking straight to failed, as only a connected
    // one can become disconnected.
    if (brokenFor >= FAIL_MS) this.become('failed');
    else if (brokenFor >= NOTICE_MS && this.iceConnectionState === 'connected') this.become('disconnected');
  }

  /** Both sides have to know the same of one another. */
  hears(asking: FakePeer): boolean {
    // If one side has restarted and the other has not yet heard of it, the generations differ and
    // neither is connected.
    return (
      this.connectionState !== 'closed' &&
      this.other?.peer === asking.id &&
      this.other.generation === asking.generation &&
      asking.other?.generation === this.generation
    );
  }

  private become(state: 'checking' | 'connected' | 'disconnected' | 'failed') {
    if (state === this.iceConnectionState) return;
    this.iceConnectionState = state;
    // Both states are set before any listener is told, so a listener of one event never reads an
    // old value of the other.
    this.connectionState = state === 'checking' ? 'connecting' : state;
    this.events.tell('iceconnectionstatechange', {});
    this.events.tell('connectionstatechange', {});
  }

  close() {
    // No event is told on this side. The other one finds out by its own checks, first as
    // disconnected and later as failed.
    clearInterval(this.watch);
    this.connectionState = 'closed';
    this.iceConnectionState = 'closed';
    this.signalingState = 'closed';
    this.open.delete(this);
  }
}

/**
 * Makes setting a description take time, so that other code can run in between, as it does with a
 * real connection.
 */
const tick = () => new Promise((resolve) => setTimeout(resolve, 1));

/** The media side of one phone. Whatever it has opened and not let go of is in `open`. */
export function fakeWebRtc(owner: string, ways: Ways = { isOpen: () => true }) {
  // Shared by the peers, tracks and streams of this phone, and returned so that a test can check
  // that it is empty in the end.
  const open = new Set<unknown>();
  // A test may change these at any moment, since openMedia reads the permissions only after its
  // wait.
  const answers = { microphone: true, camera: true, openMs: 20 };
  const webrtc: WebRtc = {
    createPeer: () => new FakePeer(owner, ways, open),
    async openMedia({ microphone, camera }) {
      await new Promise((resolve) => setTimeout(resolve, answers.openMs));
      // Refused before any track is made, so a denied request leaves nothing open, even if only
      // one of the two was denied.
      if ((microphone && !answers.microphone) || (camera && !answers.camera)) return { status: 'denied' };
      const kinds = [...(microphone ? ['audio'] : []), ...(camera ? ['video'] : [])];
      return { status: 'open', stream: new FakeStream(kinds.map((kind) => new FakeTrack(kind, open))) };
    },
    openScreen: async () => ({ status: 'open', stream: new FakeStream([new FakeTrack('video', open)]) }),
    createStream(tracks) {
      const stream = new FakeStream(tracks);
      open.add(stream);
      return stream;
    },
    releaseStream: (stream) => void open.delete(stream),
    wakeCamera: () => {},
    switchCamera: async () => {},
  };
  /** What becomes of it when the app is killed. */
  function end() {
    // Only peers are closed. Tracks and streams stay in the set.
    for (const one of open) if (one instanceof FakePeer) one.close();
  }
  return { webrtc, answers, open, end };
}
