import type { Capture, Peer, Stream, Track, WebRtc } from './webrtc.types';

/** Loading the library sets up the phone's media engine, so it waits for the first call. */
const library = (): typeof import('react-native-webrtc') => require('react-native-webrtc');

type NativeStream = InstanceType<ReturnType<typeof library>['MediaStream']>;
type NativeTrack = InstanceType<ReturnType<typeof library>['MediaStreamTrack']>;

/** The library tells a refused microphone or camera by the error's name, a refused screen by its message. */
const isRefusal = ({ name, message }: { name?: unknown; message?: unknown }) =>
  name === 'SecurityError' || message === 'NotAllowedError';

async function capture(opening: Promise<NativeStream>): Promise<Capture> {
  try {
    return { status: 'open', stream: (await opening) as Stream };
  } catch (error) {
    if (isRefusal(Object(error))) return { status: 'denied' };
    throw error;
  }
}

export const webrtc: WebRtc = {
  createPeer: (options) => new (library().RTCPeerConnection)(options) as unknown as Peer,

  async openMedia({ microphone, camera }) {
    const video = camera && {
      facingMode: camera.facing,
      width: camera.width,
      height: camera.height,
      frameRate: camera.frameRate,
    };
    const opened = await capture(library().mediaDevices.getUserMedia({ audio: microphone, video }));
    // With only one of two permissions the library opens half of what was asked for.
    if (opened.status === 'open' && opened.stream.getTracks().length < Number(microphone) + Number(Boolean(camera))) {
      (opened.stream as NativeStream).release();
      return { status: 'denied' };
    }
    return opened;
  },
  openScreen: (scale) => capture(library().mediaDevices.getDisplayMedia({ android: { resolutionScale: scale } })),

  createStream: (tracks) => new (library().MediaStream)(tracks as NativeTrack[]) as Stream,
  releaseStream: (stream) => (stream as NativeStream).release(false),
  async switchCamera(stream) {
    const track = stream.getVideoTracks()[0] as (Track & NativeTrack) | undefined;
    if (!track) return;
    const { deviceId: _, groupId: __, facingMode, ...settings } = track.getSettings();
    await track.applyConstraints({ ...settings, facingMode: facingMode === 'user' ? 'environment' : 'user' });
  },
};
