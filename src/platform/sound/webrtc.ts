import { permissions } from '../device/permissions';
import { keepHeard } from './microphoneService';
import type { Capture, Peer, Stream, Track, WebRtc } from './webrtc.types';

/** Loading the library sets up the phone's media engine, so it waits for the first call. */
const library = (): typeof import('react-native-webrtc') => require('react-native-webrtc');

type NativeStream = InstanceType<ReturnType<typeof library>['MediaStream']>;
type NativeTrack = InstanceType<ReturnType<typeof library>['MediaStreamTrack']>;

/** The streams that may hold a track of this phone. A track has to leave them all before the phone may forget it. */
const streams = new Set<NativeStream>();

function held(stream: NativeStream): Stream {
  streams.add(stream);
  return stream as Stream;
}

function letGo(stream: NativeStream) {
  streams.delete(stream);
  stream.release(false);
}

/**
 * The library's own `stop` only pauses a track: the camera's thread would stay, and so would the notice that the screen
 * is being shared. Here it ends the track for good, as in a browser, and a stream ends with its last track. Until then a
 * microphone is heard also when the app is behind another one.
 */
function endWhenStopped(track: NativeTrack) {
  const pause = track.stop.bind(track);
  const release = track.kind === 'audio' ? keepHeard() : () => {};
  track.stop = () => {
    release();
    pause();
    for (const stream of streams) {
      if (!stream.getTracks().includes(track)) continue;
      stream.removeTrack(track);
      if (stream.getTracks().length === 0) letGo(stream);
    }
    track.release();
  };
}

/** The library tells a refused microphone or camera by the error's name, a refused screen by its message. */
const isRefusal = ({ name, message }: { name?: unknown; message?: unknown }) =>
  name === 'SecurityError' || message === 'NotAllowedError';

async function capture(opening: Promise<NativeStream>): Promise<Capture> {
  try {
    const stream = await opening;
    for (const track of stream.getTracks()) endWhenStopped(track);
    return { status: 'open', stream: held(stream) };
  } catch (error) {
    if (isRefusal(Object(error))) return { status: 'denied' };
    throw error;
  }
}

export const webrtc: WebRtc = {
  createPeer(options) {
    const iceServers = options.iceServers.map((server) => ({ ...server })); // the library rewrites what it gets
    return new (library().RTCPeerConnection)({ ...options, iceServers }) as unknown as Peer;
  },

  async openMedia({ microphone, camera }) {
    // Asked for here, for the library doesn't say whether the user will be asked again.
    for (const wish of ['microphone', 'camera'] as const) {
      if (!(wish === 'microphone' ? microphone : camera)) continue;
      const { granted, mayAsk } = await permissions.ask(wish);
      if (!granted) return { status: 'denied', what: wish, isFinal: !mayAsk };
    }
    const video = camera && {
      facingMode: camera.facing,
      width: camera.width,
      height: camera.height,
      frameRate: camera.frameRate,
    };
    return capture(library().mediaDevices.getUserMedia({ audio: microphone, video }));
  },
  openScreen: (scale) => capture(library().mediaDevices.getDisplayMedia({ android: { resolutionScale: scale } })),

  createStream: (tracks) => held(new (library().MediaStream)(tracks as NativeTrack[])),
  releaseStream: (stream) => letGo(stream as NativeStream),
  /** The phone closes the camera of a track that is turned off, and opens the same one for it again. */
  wakeCamera(stream) {
    for (const track of stream.getVideoTracks()) {
      if (!track.enabled) continue;
      track.enabled = false;
      track.enabled = true;
    }
  },
  async switchCamera(stream) {
    const track = stream.getVideoTracks()[0] as (Track & NativeTrack) | undefined;
    if (!track) return;
    const { deviceId: _, groupId: __, facingMode, ...settings } = track.getSettings();
    await track.applyConstraints({ ...settings, facingMode: facingMode === 'user' ? 'environment' : 'user' });
  },
};
