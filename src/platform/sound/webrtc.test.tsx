/*
 * Drives `webrtc` and `StreamView` in a browser: a camera stream passes between two peers in one
 * page and is judged by the pixels that the view at the far end shows. The helpers put their
 * clean-up into `releases`, which is emptied after each test, also after a failed one. Spies on
 * the browser's own methods are undone the same way.
 */
import { createRoot } from 'react-dom/client';
import { afterEach, expect, it, vi } from 'vitest';
import { StreamView } from './StreamView';
import { webrtc } from './webrtc';
import type { Peer, Stream } from './webrtc.types';

const camera = { facing: 'user', width: 320, height: 240, frameRate: 24 } as const;
const patience = { timeout: 10_000 };
const releases: (() => void)[] = [];
afterEach(() => {
  // `splice(0)` empties the list as it hands it over, so the next test releases nothing twice.
  for (const release of releases.splice(0)) release();
});

async function openCamera(): Promise<Stream> {
  const opened = await webrtc.openMedia({ microphone: true, camera });
  if (opened.status !== 'open') throw new Error(opened.status);
  // The tracks are read at clean-up, so a camera that was switched to meanwhile is stopped as
  // well.
  releases.push(() => opened.stream.getTracks().forEach((track) => track.stop()));
  return opened.stream;
}

/** Two connections that pass each other everything, as two phones would through the backend. */
async function call(stream: Stream) {
  const [caller, callee] = [makePeer(), makePeer()];
  // The null candidate that ends the gathering isn't passed on.
  caller.addEventListener('icecandidate', ({ candidate }) => candidate && void callee.addIceCandidate(candidate));
  callee.addEventListener('icecandidate', ({ candidate }) => candidate && void caller.addIceCandidate(candidate));
  // Listens before the descriptions are exchanged, for "track" comes while the callee takes the
  // offer.
  const received = new Promise<Stream>((resolve) =>
    callee.addEventListener(
      'track',
      ({ track, streams: [first] }) => track.kind === 'video' && first && resolve(first),
    ),
  );
  // Naming the stream with each track is what gives the callee a stream in its event; without it
  // `received` would never settle.
  for (const track of stream.getTracks()) caller.addTrack(track, stream);
  const offer = await caller.createOffer();
  // Candidates come once the local description is set, and a peer can take them only after a
  // remote one. Setting both in one step keeps an early candidate from being refused.
  await Promise.all([caller.setLocalDescription(offer), callee.setRemoteDescription(offer)]);
  const answer = await callee.createAnswer();
  await Promise.all([callee.setLocalDescription(answer), caller.setRemoteDescription(answer)]);
  return { caller, received: await received };
}

function makePeer(): Peer {
  // Both peers live in one page and reach each other without a server.
  const peer = webrtc.createPeer({ iceServers: [], bundlePolicy: 'max-bundle' });
  releases.push(() => peer.close());
  return peer;
}

async function show(stream: Stream): Promise<HTMLVideoElement> {
  const place = document.body.appendChild(document.createElement('div'));
  const root = createRoot(place);
  root.render(<StreamView stream={stream} style={{ width: 160, height: 120 }} />);
  releases.push(() => {
    root.unmount();
    place.remove();
  });
  // React draws after `render` has returned, so the video element has to be waited for.
  return vi.waitUntil(() => place.querySelector('video'), patience);
}

/** Whether the picture on screen has colours, and not the black of a view that waits. */
function isLit(video: HTMLVideoElement): boolean {
  const context = Object.assign(document.createElement('canvas'), { width: 32, height: 24 }).getContext('2d');
  context?.drawImage(video, 0, 0, 32, 24);
  // Each pixel is four values: red, green, blue and opacity. Indexes 3, 7, 11 and so on are
  // opacity, which is 255 for solid black too, so they are skipped. One colour value above 60 is
  // enough.
  return context?.getImageData(0, 0, 32, 24).data.some((value, index) => index % 4 !== 3 && value > 60) ?? false;
}

it('carries the camera from one peer to a view at the other, also after the camera is switched', async () => {
  const stream = await openCamera();
  const shown = webrtc.createStream(stream.getTracks());
  const { caller, received } = await call(stream);
  const video = await show(received);
  await vi.waitUntil(() => isLit(video), patience);
  expect(caller.connectionState).toBe('connected');

  const [before] = stream.getVideoTracks();
  await webrtc.switchCamera(stream);
  const [after] = stream.getVideoTracks();
  expect(after).not.toBe(before);
  expect(before?.readyState).toBe('ended');
  // `shown` is another stream over the same track, and has to get the new camera as well.
  expect(shown.getVideoTracks()[0]).toBe(after);
  expect(caller.getSenders().some(({ track }) => track === after)).toBe(true);
  const seen = video.currentTime;
  // A frozen last picture would still be lit, so the video's clock must also move on by more than
  // half a second.
  await vi.waitUntil(() => video.currentTime > seen + 0.5 && isLit(video), patience);
});

it('goes on with the camera that it had when the other one fails', async () => {
  const stream = await openCamera();
  const { caller, received } = await call(stream);
  const video = await show(received);
  await vi.waitUntil(() => isLit(video), patience);
  const ask = vi.spyOn(navigator.mediaDevices, 'getUserMedia');
  releases.push(() => ask.mockRestore());
  // Fails the next request alone, which is the one for the other camera.
  ask.mockRejectedValueOnce(new DOMException('in use', 'NotReadableError'));
  await expect(webrtc.switchCamera(stream)).rejects.toThrow('in use');
  // Exactly one live track: the old camera was neither stopped nor joined by a second one.
  expect(stream.getVideoTracks().map(({ readyState }) => readyState)).toEqual(['live']);
  expect(caller.getSenders().some(({ track }) => track === stream.getVideoTracks()[0])).toBe(true);
  const seen = video.currentTime;
  await vi.waitUntil(() => video.currentTime > seen + 0.5 && isLit(video), patience);
});

it('plays the other side aloud without a view, and falls silent when the connection closes', async () => {
  const players: HTMLMediaElement[] = [];
  // Notes each element that is told to play, also one that was never put into the page, and plays
  // nothing.
  const play = vi.spyOn(HTMLMediaElement.prototype, 'play').mockImplementation(async function (this: HTMLMediaElement) {
    players.push(this);
  });
  releases.push(() => play.mockRestore());
  const { caller } = await call(await openCamera());
  // The callee sends nothing back, so the sound that is played is what the callee hears.
  const callee = players.find((player) => player instanceof HTMLAudioElement);
  expect(callee?.srcObject).toSatisfy((heard: MediaStream) => heard.getAudioTracks().length === 1);
  caller.close();
  // Closes the callee too, now and not after the test, because the next line looks at what is left
  // of its player.
  releases.splice(0).forEach((release) => release());
  expect(callee?.srcObject).toBeNull();
});

it('tells a refusal from a fault', async () => {
  const ask = vi.spyOn(navigator.mediaDevices, 'getUserMedia');
  releases.push(() => ask.mockRestore());
  ask.mockRejectedValueOnce(new DOMException('no', 'NotAllowedError'));
  expect(await webrtc.openMedia({ microphone: true })).toEqual({ status: 'denied', what: 'microphone' });
  ask.mockRejectedValueOnce(new DOMException('in use', 'NotReadableError'));
  // A device that is in use is no answer of the user's, so the error has to reach the caller and
  // not pass for a refusal.
  await expect(webrtc.openMedia({ microphone: true })).rejects.toThrow('in use');
});
