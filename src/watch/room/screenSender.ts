/*
 * Captures this phone's screen, and its microphone if that opens, and offers both over one peer
 * connection per viewer. The capture comes first; a viewer asked for earlier only lands in the
 * waiting set, which is served once the stream exists. Offers, connection states and failures
 * leave through onEvent, and the viewers' replies come back in through answer. Stopping sets a
 * flag that is never cleared, because a capture or an offer may still finish after the share has
 * ended and must then be given up.
 */
import type { Capture, IceServer, Peer, PeerOptions, Stream, Track } from '@/platform/sound/webrtc.types';
import { meshBitrate } from '../rules/mesh';
import { GATHER_MS, SCREEN_FID } from '../rules/relay';
import type { ConnectionState } from '../rules/relayMessages';

/** The part of WebRTC that sharing a screen needs. */
export type ScreenCapture = {
  openScreen(scale: number): Promise<Capture>;
  openMedia(wish: { microphone: boolean }): Promise<Capture>;
  createPeer(options: PeerOptions): Peer;
  createStream(tracks: Track[]): Stream;
};

export type SenderEvent = { sid: string } & (
  | { op: 'refused' | 'ended' }
  | { op: 'state'; fid: typeof SCREEN_FID; st: ConnectionState; vid: string }
  | { op: 'offer'; fid: typeof SCREEN_FID; sdp: string; vid: string }
  | { op: 'broken'; vid: string }
);

/** Half the resolution of a phone is sharp enough on another. */
const SCALE = 0.5;

/**
 * Sends this phone's screen, with its microphone where that may be used, to each viewer over a connection of their own.
 * It serves once: a new share takes a new one.
 */
export class ScreenSender {
  private stream: Stream | null = null;
  private mic: Track | null = null;
  private tracks: Track[] = [];
  private over = false;
  /**
   * Holds the current connection of a viewer. A newer offer replaces the entry, which is how late
   * events of the old connection are told apart.
   */
  private readonly pcs = new Map<string, Peer>();
  private ice: IceServer[] = [];
  /** Viewers who get an offer once the screen is captured. */
  private waiting = new Set<string>();

  constructor(
    readonly sid: string,
    private readonly onEvent: (event: SenderEvent) => void,
    private readonly capture: ScreenCapture,
    private readonly report: (error: unknown, where: string) => void,
  ) {}

  get hasSound(): boolean {
    return this.mic !== null;
  }

  setMuted(muted: boolean): void {
    // A disabled track stays in the connections and carries silence, so muting needs no new offer.
    if (this.mic) this.mic.enabled = !muted;
  }

  async start(ice: IceServer[], viewers: readonly string[]): Promise<void> {
    this.ice = ice;
    for (const vid of viewers) this.waiting.add(vid);
    const screen = await this.open('watch.screenOn', () => this.capture.openScreen(SCALE));
    const video = screen?.getVideoTracks()[0];
    // The share was stopped while the screen was being opened. The track isn't in tracks yet, so
    // release could not reach it, and it is stopped here.
    if (this.over) return video?.stop();
    if (!video) return this.onEvent({ sid: this.sid, op: 'refused' });
    // Kept before the microphone is asked for, so that a stop during that wait also ends the
    // screen capture.
    this.tracks = [video];
    video.addEventListener('ended', () => {
      if (!this.over) this.onEvent({ sid: this.sid, op: 'ended' });
    });
    const sound = await this.open('watch.screenSound', () => this.capture.openMedia({ microphone: true }));
    this.mic = sound?.getAudioTracks()[0] ?? null;
    if (this.mic) this.tracks.push(this.mic);
    // A stop during the wait has emptied tracks, but the microphone was added after that.
    // Releasing once more turns it off.
    if (this.over) return this.release();
    // Set only when the tracks are complete, since offerTo takes a stream as the sign that it may
    // begin. A viewer who comes during the microphone question thus waits and gets both tracks.
    this.stream = this.capture.createStream(this.tracks);
    const waiting = [...this.waiting];
    this.waiting.clear();
    await Promise.all(waiting.map((vid) => this.offerTo(vid)));
  }

  /**
   * A refusal and an exception both give null, and only the exception is reported. Without a
   * screen the share is refused; without a microphone it goes on in silence.
   */
  private async open(where: string, ask: () => Promise<Capture>): Promise<Stream | null> {
    try {
      const capture = await ask();
      return capture.status === 'open' ? capture.stream : null;
    } catch (error) {
      this.report(error, where);
      return null;
    }
  }

  async offerTo(vid: string): Promise<void> {
    if (this.over) return;
    const { stream } = this;
    if (!stream) return void this.waiting.add(vid);
    // A viewer who is offered the screen again gets a fresh connection, and the old one must not
    // stay open beside it.
    this.close(vid);
    let pc: Peer | null = null;
    const isCurrent = () => !this.over && this.pcs.get(vid) === pc;
    try {
      const made = this.capture.createPeer({ iceServers: this.ice, bundlePolicy: 'max-bundle' });
      pc = made;
      this.pcs.set(vid, made);
      for (const track of this.tracks) made.addTrack(track, stream);
      made.addEventListener('connectionstatechange', () => {
        if (!isCurrent()) return;
        this.onEvent({ sid: this.sid, op: 'state', fid: SCREEN_FID, st: made.connectionState, vid });
      });
      await made.setLocalDescription(await made.createOffer());
      this.rate(); // some phones take no limit before
      // The offer is sent once, with the addresses in it. None are sent on later, so it waits for
      // them here.
      await gathered(made);
      if (!isCurrent()) return;
      this.onEvent({ sid: this.sid, op: 'offer', fid: SCREEN_FID, sdp: made.localDescription?.sdp ?? '', vid });
    } catch (error) {
      // A connection that was replaced, dropped or stopped may well fail, and nobody needs to hear
      // of it. If createPeer itself threw, pc is still null and the viewer does count as broken.
      if (pc && !isCurrent()) return;
      this.report(error, 'watch.screenOffer');
      this.close(vid);
      this.onEvent({ sid: this.sid, op: 'broken', vid });
    }
  }

  async answer(sdp: string, vid: string): Promise<void> {
    try {
      await this.pcs.get(vid)?.setRemoteDescription({ type: 'answer', sdp });
    } catch (error) {
      this.report(error, 'watch.screenAnswer');
    }
  }

  drop(vid: string): void {
    this.waiting.delete(vid);
    this.close(vid);
    this.rate();
  }

  stop(): void {
    this.over = true;
    this.release();
  }

  private close(vid: string): void {
    const pc = this.pcs.get(vid);
    // Removed before it is closed, so that whatever the closing sets off no longer counts as
    // current.
    this.pcs.delete(vid);
    pc?.close();
  }

  /** Shares the line between the viewers. A phone that takes no limit sends as it likes. */
  private rate(): void {
    // Depends on the number of connections, so it runs again when a viewer is added or dropped.
    // Where meshBitrate has no figure, undefined leaves the video without a limit.
    const most = meshBitrate(this.pcs.size) ?? undefined;
    for (const pc of this.pcs.values()) {
      for (const sender of pc.getSenders()) {
        if (sender.track?.kind !== 'video') continue;
        const parameters = sender.getParameters();
        const [first, ...others] = parameters.encodings;
        if (!first) continue;
        sender.setParameters({ ...parameters, encodings: [{ ...first, maxBitrate: most }, ...others] }).catch(() => {});
      }
    }
  }

  private release(): void {
    for (const vid of this.pcs.keys()) this.close(vid);
    for (const track of this.tracks) track.stop();
    this.tracks = [];
    this.stream = null;
    this.mic = null;
    this.waiting.clear();
  }
}

/** Settles when a connection knows its own addresses, or has looked for long enough. */
function gathered(pc: Peer): Promise<void> {
  if (pc.iceGatheringState === 'complete') return Promise.resolve();
  return new Promise((resolve) => {
    // Running out of time resolves too: the offer then goes out with the addresses found so far.
    const timer = setTimeout(resolve, GATHER_MS);
    pc.addEventListener('icegatheringstatechange', () => {
      if (pc.iceGatheringState !== 'complete') return;
      clearTimeout(timer);
      resolve();
    });
  });
}
