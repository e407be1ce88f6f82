import { permissions } from '../device/permissions';
import type { Capture, Peer, WebRtc } from './webrtc.types';

const peers = new Set<RTCPeerConnection>();
const streams = new Set<MediaStream>();

/** Remembers a stream, for a camera that is switched has to change in all of them. */
function held(stream: MediaStream): MediaStream {
  for (const other of streams) if (!other.active) streams.delete(other);
  return streams.add(stream) && stream;
}

async function capture(opening: Promise<MediaStream>): Promise<Capture> {
  try {
    return { status: 'open', stream: held(await opening) };
  } catch (error) {
    if (error instanceof DOMException && error.name === 'NotAllowedError') return { status: 'denied' };
    throw error;
  }
}

export const webrtc: WebRtc = {
  createPeer(options) {
    const peer = new RTCPeerConnection(options);
    for (const other of peers) if (other.connectionState === 'closed') peers.delete(other);
    peers.add(peer);
    peer.addEventListener('track', ({ track }) => track.kind === 'audio' && playAloud(peer, track));
    return peer as Peer;
  },

  async openMedia({ microphone, camera }) {
    const opened = await capture(
      navigator.mediaDevices.getUserMedia({
        audio: microphone,
        video: camera && {
          facingMode: camera.facing,
          width: camera.width,
          height: camera.height,
          frameRate: camera.frameRate,
        },
      }),
    );
    if (opened.status === 'open') return opened;
    for (const what of ['microphone', 'camera'] as const) {
      if (!(what === 'microphone' ? microphone : camera)) continue;
      const { granted, mayAsk } = await permissions.read(what);
      if (!granted && !mayAsk) return { status: 'denied', what, isFinal: true };
    }
    return { ...opened, what: microphone ? 'microphone' : 'camera' }; // it was asked for both at once
  },
  openScreen: (scale) =>
    capture(
      navigator.mediaDevices.getDisplayMedia({
        video: {
          width: { max: Math.round(screen.width * devicePixelRatio * scale) },
          height: { max: Math.round(screen.height * devicePixelRatio * scale) },
        },
      }),
    ),

  createStream: (tracks) => held(new MediaStream(tracks as MediaStreamTrack[])),
  releaseStream: (stream) => void streams.delete(stream as MediaStream),
  wakeCamera: () => {}, // a browser opens the camera again by itself
  /** A browser's track keeps its camera for life, so another track takes its place wherever it is sent. */
  async switchCamera(stream) {
    const [old] = (stream as MediaStream).getVideoTracks();
    if (!old) return;
    const { deviceId, facingMode, width, height, frameRate } = old.getSettings();
    const open = (which: MediaTrackConstraints) =>
      navigator.mediaDevices.getUserMedia({ video: { ...which, width, height, frameRate } });
    // A phone's browser opens one camera at a time.
    old.stop();
    let failure: unknown = null;
    const opened = await open({ facingMode: facingMode === 'environment' ? 'user' : 'environment' }).catch(
      (error: unknown) => {
        failure = error;
        return open({ deviceId });
      },
    );
    const [next] = opened.getVideoTracks();
    if (!next) return;
    const showing = [...streams].filter((other) => other.getTracks().includes(old));
    if (showing.length === 0) return next.stop(); // the camera was turned off meanwhile
    next.enabled = old.enabled;
    for (const other of showing) {
      other.removeTrack(old);
      other.addTrack(next);
    }
    const senders = [...peers].flatMap((peer) => peer.getSenders()).filter(({ track }) => track === old);
    await Promise.all(senders.map((sender) => sender.replaceTrack(next)));
    if (failure) throw failure;
  },
};

/** A phone plays what it receives by itself; a page needs a player for it, and a first touch to be allowed to. */
function playAloud(peer: RTCPeerConnection, track: MediaStreamTrack) {
  const player = new Audio();
  player.srcObject = new MediaStream([track]);
  const play = () => void player.play().catch(() => addEventListener('pointerdown', play, { once: true }));
  play();
  const stop = () => {
    removeEventListener('pointerdown', play);
    player.srcObject = null;
  };
  track.addEventListener('ended', stop);
  const close = peer.close.bind(peer);
  peer.close = () => {
    close();
    stop(); // closing a connection ends its tracks without an event
  };
}
