/*
 * Runs createPicture on a fake session core and fake WebRTC with two linked peers. After each step
 * the tests look at the track each video slot sends, at the call's state and at the messages the
 * others got. Timers are faked, so a camera or screen opens only once the clock is advanced,
 * mostly through `after`. Comparing `open.size` before the picture and after end() shows that what
 * was opened has been given back.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { Peer, SendParameters, Stream, Track } from '@/platform/sound/webrtc.types';
import { fakePeer } from '../../calls.fake';
import type { CallState } from '../callState';
import { fakeWebRtc } from '../webrtc.fake';
import { createPicture } from './picture';
import { fakeCore } from './sessionCore.fake';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** A call with two others, and what each of them is sent. */
async function call(fields: Partial<CallState> = {}) {
  const media = fakeWebRtc('me');
  const { core, links, said } = fakeCore(fields, { webrtc: media.webrtc });
  const setSpeaker = vi.fn<(on: boolean) => void>();
  // Both links have a video slot from the start, because the picture only replaces tracks in slots
  // that exist and skips a link without one.
  const slots = ['noor', 'sam'].map((name) => {
    const connection: Peer = media.webrtc.createPeer({ iceServers: [] });
    const { sender: videoSlot } = connection.addTransceiver('video', { direction: 'sendrecv' });
    links.set(name, { device: name, userId: name, connection, peer: fakePeer(name), videoSlot, everUp: true });
    return videoSlot;
  });
  // The request is made before the clock moves and awaited after it; awaited straight away, it
  // would wait for a timer that nobody advances.
  const opened = media.webrtc.openMedia({ microphone: true });
  await vi.advanceTimersByTimeAsync(20);
  const answer = await opened;
  core.local = answer.status === 'open' ? answer.stream : null;
  const picture = createPicture(core, { setSpeaker });
  /** Waits for the phone, which takes its time to open a camera. */
  const after = async <T>(work: Promise<T>) => {
    await vi.advanceTimersByTimeAsync(20);
    return work;
  };
  return {
    ...media,
    core,
    links,
    said,
    slots,
    setSpeaker,
    picture,
    after,
    sent: () => slots.map(({ track }) => track),
  };
}

const cameraOf = (stream: Stream | null): Track | undefined => stream?.getVideoTracks()[0];

it('lets the camera and the screen come and go on every link', async () => {
  const { core, said, setSpeaker, picture, after, sent, open } = await call();
  const before = open.size;
  expect(await after(picture.setCamera(true))).toBe(true);
  const camera = cameraOf(core.local);
  expect(sent()).toEqual([camera, camera]);
  expect(core.state()).toMatchObject({ cameraOn: true, videoUsed: true });
  // The state holds a separate stream built from the same tracks, so the tracks are compared and
  // not the streams.
  expect(cameraOf(core.state().local)).toBe(camera);
  expect(setSpeaker).toHaveBeenCalledExactlyOnceWith(true);

  expect(await after(picture.setScreen(true))).toBe(true);
  const [screen] = sent();
  expect(screen).not.toBe(camera);
  expect(await after(picture.setCamera(false))).toBe(true);
  // Under a shared screen the slots keep the screen, yet the camera track is still stopped, so the
  // camera doesn't run on unseen.
  expect([sent(), camera?.readyState]).toEqual([[screen, screen], 'ended']);
  await after(picture.setCamera(true));
  expect(sent()).toEqual([screen, screen]);
  await after(picture.setScreen(false));
  expect([sent(), screen?.readyState]).toEqual([[cameraOf(core.local), cameraOf(core.local)], 'ended']);
  await after(picture.setCamera(false));
  expect(sent()).toEqual([null, null]);
  // Six steps give five messages. Turning the camera off under the screen says nothing, and
  // turning it on again repeats 'screen', since that is still what the others see.
  expect(said.map((message) => message.kind === 'camera' && (message.screen ? 'screen' : message.on))).toEqual([
    true,
    'screen',
    'screen',
    true,
    false,
  ]);

  picture.end();
  expect(open.size).toBe(before);
});

it('stops sharing when the phone ends it, and says so when nothing else is shown', async () => {
  const { core, said, picture, after, sent } = await call();
  await after(picture.setScreen(true));
  // The browser fires this event when sharing is stopped outside the app. The listener from
  // turnScreenOn then calls setScreen(false) without anyone awaiting it, so the clock is advanced
  // by zero to let its promises finish.
  (sent()[0] as unknown as EventTarget).dispatchEvent(new Event('ended'));
  await vi.advanceTimersByTimeAsync(0);
  expect([core.state().sharing, sent()]).toEqual([false, [null, null]]);
  expect(said).toEqual([
    { kind: 'camera', on: true, screen: true },
    { kind: 'camera', on: false },
  ]);
});

it.each(['bluetooth', 'wired', 'earpiece'] as const)('leaves the sound on a headset (%s)', async (route) => {
  const { setSpeaker, picture, after } = await call({ route });
  await after(picture.setCamera(true));
  // The earpiece doesn't count as a headset, so only there does the picture take the loudspeaker.
  expect(setSpeaker).toHaveBeenCalledTimes(route === 'earpiece' ? 1 : 0);
});

it('goes on without a camera that was refused, comes too late or is no longer wanted', async () => {
  const told = vi.spyOn(console, 'error').mockReturnValue();
  const { core, answers, picture, after, sent, open } = await call();
  const before = open.size;
  answers.camera = false;
  expect(await after(picture.setCamera(true))).toBe(false);
  expect(told).toHaveBeenCalledWith('[velmora] call.cameraOn:', expect.anything());
  told.mockRestore();
  answers.camera = true;

  // The second wish raises cameraWish while the first still waits for the phone. When the camera
  // opens at last, its track is stopped unused and the first call answers false.
  const wanted = picture.setCamera(true);
  await picture.setCamera(false);
  expect(await after(wanted)).toBe(false);
  expect([core.state().cameraOn, sent()]).toEqual([false, [null, null]]);
  const late = picture.setCamera(true);
  // The wish itself is still the latest here; it is void because isWanted also asks whether the
  // call is over.
  core.set({ phase: 'ended' });
  expect(await after(late)).toBe(false);
  picture.end();
  expect(open.size).toBe(before);
  // This needs no moving clock, for a call that is over is turned down before the phone is asked
  // for a screen.
  expect(await picture.setScreen(true)).toBe(false);
});

it('gives somebody who comes later the picture too, within bounds', async () => {
  const { webrtc, links, picture, after, sent } = await call({ mode: 'group' });
  await after(picture.setCamera(true));
  const connection = webrtc.createPeer({ iceServers: [] });
  const { sender } = connection.addTransceiver('video', { direction: 'sendrecv' });
  const set = vi.fn<(parameters: SendParameters) => Promise<void>>(async () => {});
  // cap() gives up on a sender without encodings, so this one reports a single empty encoding to
  // let setParameters be reached.
  const videoSlot = Object.defineProperties(sender, {
    getParameters: { value: () => ({ encodings: [{}] }) },
    setParameters: { value: set },
  });
  const link = { device: 'ada', userId: 'ada', connection, peer: fakePeer('Ada'), videoSlot, everUp: false };
  links.set('ada', link);
  // The camera came on before this link existed, so showAll passed it by and only place() can
  // bring it the track.
  await picture.place(link);
  expect(videoSlot.track).toBe(sent()[0]);
  expect(set).toHaveBeenCalledExactlyOnceWith({
    encodings: [{ maxBitrate: 450_000, maxFramerate: 24 }],
    degradationPreference: 'maintain-framerate',
  });
});
