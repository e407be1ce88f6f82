/*
 * Asks the caller for their camera while this phone rings and hands what arrives to `onPicture`.
 * `start` gets the relays, joins the inbox and sends `peek`; the offer that comes back makes the
 * one connection, over which the picture comes. A preview is used once: `close` sets `closing`,
 * and later steps check it before they act.
 */
import { report } from '@/backend/client/report';
import type { Candidate, Peer, Stream, WebRtc } from '@/platform/sound/webrtc.types';
import type { CallRoad } from './callRoad';
import { asCallSignal, type HeardCallSignal, plainCandidate, type Said } from './callSignal';
import { relaysOnly } from './iceOrder';
import { CallCancelled, createInbox } from './joinInbox';

const PREVIEW_TIMEOUT_MS = 10_000;

type Options = {
  callKey: string;
  /** Whoever is called. */
  me: string;
  caller: string;
  /** Drawn anew for each preview. */
  device: string;
  onPicture: (picture: Stream | null) => void;
};

/**
 * The caller's camera on a phone that still rings. It comes over a relay only: whoever hasn't answered doesn't give away
 * where they are.
 */
export function createPreview(webrtc: WebRtc, road: CallRoad, { callKey, me, caller, device, onPicture }: Options) {
  const inbox = createInbox(road, callKey, me, (message) => {
    const heard = asCallSignal(message);
    if (heard) hear(heard).catch(failed);
  });
  let connection: Peer | null = null;
  /** The caller's device. */
  let from = '';
  const early: Candidate[] = [];
  let picture: Stream | null = null;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let closing: Promise<void> | null = null;

  // Signs with the preview's own device, to which the caller then addresses its replies; `hear`
  // drops those addressed to another.
  const say = (said: Said) => road.say(callKey, { ...said, from: device });

  function failed(error: unknown) {
    // Closing breaks off work that is still under way, so its errors are expected and not
    // reported.
    if (closing) return;
    report(error, 'preview.signal');
    void close();
  }

  function show(next: Stream | null) {
    const before = picture;
    picture = next;
    onPicture(next);
    // Released only after `onPicture` has been given the next one, or null.
    if (before) webrtc.releaseStream(before);
  }

  async function hear(message: HeardCallSignal) {
    if (closing || message.sender !== caller || ('to' in message && message.to !== device)) return;
    if (message.kind === 'peek-end' || message.kind === 'bye') return void close();
    // Only the first offer is answered. A later one finds `connection` set and is dropped below.
    if (message.kind === 'peek-offer' && !connection) {
      from = message.from;
      return answer(message.sdp);
    }
    if (message.kind !== 'peek-ice') return;
    if (connection?.remoteDescription) await connection.addIceCandidate(message.candidate);
    else early.push(message.candidate);
  }

  async function answer(sdp: string) {
    const iceServers = relaysOnly(road.iceServers());
    // The policy keeps candidates of this phone's own addresses from being used, also if the list
    // held more than relays.
    const made = webrtc.createPeer({ iceServers, iceTransportPolicy: 'relay', bundlePolicy: 'max-bundle' });
    connection = made;
    made.addEventListener('icecandidate', ({ candidate }) => {
      if (!candidate || closing) return;
      void say({ kind: 'peek-ice', to: from, candidate: plainCandidate(candidate) });
    });
    made.addEventListener('track', ({ track }) => {
      if (closing) return;
      clearTimeout(timer);
      show(webrtc.createStream([track]));
    });
    made.addEventListener('iceconnectionstatechange', () => {
      if (made.iceConnectionState === 'failed') void close();
    });
    await made.setRemoteDescription({ type: 'offer', sdp });
    for (const candidate of early.splice(0)) await made.addIceCandidate(candidate);
    const description = await made.createAnswer();
    if (closing) return;
    await made.setLocalDescription(description);
    if (!closing) void say({ kind: 'peek-answer', to: from, sdp: description.sdp });
  }

  async function close(): Promise<void> {
    closing ??= end();
    return closing;
  }

  async function end() {
    // `clearTimeout` doesn't empty `timer`, so it still tells that `peek` was sent, even after the
    // picture has come. A preview closed before that says nothing.
    if (timer) void say({ kind: 'peek-end' }); // the caller was asked for the picture
    clearTimeout(timer);
    connection?.close();
    show(null);
    await inbox.close();
  }

  return {
    /** Asks the caller for the picture. False when there is no relay to bring it, or the ring has ended. */
    async start(): Promise<boolean> {
      await road.prefetchRelays();
      // With relays as the only way, an empty list could never bring a picture, so the caller
      // isn't asked.
      if (closing || relaysOnly(road.iceServers()).length === 0) return false;
      try {
        // Joined before asking, or the caller's offer could come while nobody listens.
        await inbox.join();
      } catch (error) {
        if (!(error instanceof CallCancelled)) report(error, 'preview.join');
        void close();
        return false;
      }
      // Runs until a track arrives: one after 4 seconds stops it, while none within 10 closes the
      // preview.
      timer = setTimeout(() => void close(), PREVIEW_TIMEOUT_MS);
      void say({ kind: 'peek', userId: me });
      return true;
    },
    /** Settles when its inbox is gone, which the answered call will need. */
    close,
  };
}

export type Preview = ReturnType<typeof createPreview>;
