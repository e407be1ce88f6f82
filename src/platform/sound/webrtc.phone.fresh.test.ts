/*
 * Runs the phone's `webrtc` against a small model of the native library, to see that a finished or
 * refused call leaves nothing behind. The model's tracks and streams enter `phone` when they are
 * made and leave it only by `release`, so two empty sets mean that everything was let go.
 */
import { createRequire } from 'node:module';
import { beforeEach, expect, it, vi } from 'vitest';
import { webrtc } from './webrtc.ts';

/** What the phone still holds. It crashes when a stream goes that holds a forgotten track. */
const phone = { tracks: new Set<Track>(), streams: new Set<Stream>() };

class Track {
  constructor(readonly kind: string) {
    phone.tracks.add(this);
  }
  /**
   * `endWhenStopped` puts its own `stop` over this one on each captured track, and that one calls
   * `release` too.
   */
  stop() {} // the library's own only pauses
  release() {
    phone.tracks.delete(this);
  }
}

class Stream {
  private tracks: Track[];
  constructor(tracks: Track[]) {
    this.tracks = [...tracks];
    phone.streams.add(this);
  }
  getTracks = () => [...this.tracks];
  getVideoTracks = () => this.tracks.filter(({ kind }) => kind === 'video');
  addTrack = (track: Track) => void this.tracks.push(track);
  removeTrack(track: Track) {
    // A forgotten track can't be taken out any more, so the stream keeps it and its own `release`
    // throws. A track must therefore leave its streams before it is released.
    if (phone.tracks.has(track)) this.tracks = this.tracks.filter((other) => other !== track);
  }
  release() {
    if (this.tracks.some((track) => !phone.tracks.has(track))) throw new Error('The phone crashed.');
    phone.streams.delete(this);
  }
}

/**
 * Hoisted because `vi.mock` runs before the imports. It rules the camera alone; the microphone is
 * always granted.
 */
const access = vi.hoisted(() => ({ granted: true, mayAsk: true }));
vi.mock('../device/permissions', () => ({
  permissions: { ask: async (wish: string) => (wish === 'camera' ? access : { granted: true, mayAsk: true }) },
}));
const library = {
  MediaStream: Stream,
  mediaDevices: {
    getUserMedia: async (wish: { audio: boolean; video?: object }) =>
      new Stream([...(wish.audio ? [new Track('audio')] : []), ...(wish.video ? [new Track('video')] : [])]),
  },
};

// The form loads its library with `require`, when it is first needed.
const { cache, resolve } = createRequire(import.meta.url);
// `vi.mock` doesn't reach a plain `require`, so the model goes into Node's cache under the path
// that `require` resolves.
cache[resolve('react-native-webrtc')] = { exports: library, loaded: true } as unknown as NodeJS.Module;

const camera = { facing: 'user', width: 640, height: 480, frameRate: 24 } as const;

async function open(wish: Parameters<typeof webrtc.openMedia>[0]) {
  const opened = await webrtc.openMedia(wish);
  if (opened.status !== 'open') throw new Error(opened.status);
  return opened.stream;
}

beforeEach(() => {
  phone.tracks.clear();
  phone.streams.clear();
});

it('leaves nothing of a call on the phone, also when the camera came later', async () => {
  const local = await open({ microphone: true });
  const [picture] = (await open({ microphone: false, camera })).getVideoTracks();
  // The picture is now in two streams, the one it was opened with and `local`, and `shown` makes
  // three. Its `stop` has to clear them all.
  if (picture) local.addTrack(picture);
  const shown = webrtc.createStream(local.getTracks());
  for (const track of local.getTracks()) track.stop();
  // `shown` already went with its last track, so this second release must do no harm.
  webrtc.releaseStream(shown);
  expect([...phone.tracks, ...phone.streams]).toEqual([]);
});

it.each([
  [true, { status: 'denied', what: 'camera', isFinal: false }],
  [false, { status: 'denied', what: 'camera', isFinal: true }],
])('opens no microphone without the camera, and tells whether it may ask again (%s)', async (mayAsk, denied) => {
  Object.assign(access, { granted: false, mayAsk });
  expect(await webrtc.openMedia({ microphone: true, camera })).toEqual(denied);
  // The microphone is granted first, but the refused camera ends `openMedia` before any device is
  // opened.
  expect([...phone.tracks, ...phone.streams]).toEqual([]);
});
