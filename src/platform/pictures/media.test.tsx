/*
 * Drives the camera, the video tools and the players in a browser whose camera and microphone are
 * fake. One clip is recorded before the first test, and the tests on facts, stills, compression,
 * cropping and playback all read it. What has a view is drawn into one box through one React root,
 * which is unmounted after each test so that the next begins with an empty box. Recording and
 * playing take real time, so the tests poll or pause, and check lengths only within wide bounds.
 */
import { createRef } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { afterEach, beforeAll, expect, it, vi } from 'vitest';
import { createAudioPlayer, startAudioRecording } from '../sound/audio';
import { Camera } from './camera';
import type { CameraHandle } from './camera.types';
import { files } from '../files/files';
import { images } from './images';
import type { Player } from './player.types';
import { createVideoPlayer, VideoView } from './video';
import { findVideoCrop } from './videoCrop';
import { videoFiles } from './videoFiles';

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
/**
 * Asks the player for its status again and again instead of listening, so it doesn't matter
 * whether it was ready before the call.
 */
const ready = (player: Player) => vi.waitFor(() => expect(player.status).toBe('ready'), 5000);

const box = document.body.appendChild(document.createElement('div'));
let root = createRoot(box);
/**
 * Without flushSync React might draw later, and a test that looks into the box on its next line
 * would find it empty.
 */
const show = (element: React.ReactNode) => flushSync(() => root.render(element));
/**
 * An unmounted root can't render again, so a new one takes over the same box.
 */
function leave() {
  root.unmount();
  root = createRoot(box);
}
afterEach(leave);

/**
 * The ref is read only after onReady, and the camera stays mounted until the test leaves, so a
 * caller can go on recording with the handle.
 */
async function openCamera(): Promise<CameraHandle> {
  const camera = createRef<CameraHandle>();
  await new Promise<void>((ready) =>
    show(<Camera ref={camera} facing="back" kind="video" onReady={ready} style={{ height: 300 }} />),
  );
  if (!camera.current) throw new Error('no camera');
  return camera.current;
}

/** Three seconds of the browser's fake camera, which beeps once a second. On a busy machine it skips pictures. */
let clip: string;
// maxSeconds ends this recording without a call to stop. The root is left by hand, because
// afterEach doesn't run after beforeAll and the first test would find this camera still mounted.
beforeAll(async () => {
  clip = (await (await openCamera()).record({ maxSeconds: 3 })) ?? '';
  leave();
}, 30_000);

it('takes photos, and videos that end when told', async () => {
  const camera = await openCamera();
  const photo = await camera.takePhoto();
  // The size is read anew from the file, so a camera that reports other numbers than it wrote is
  // found out.
  expect(await images.size(photo.uri)).toEqual({ width: photo.width, height: photo.height });

  // The promise is awaited only after the stop, as it settles when the recording ends. With a
  // limit of 60 seconds, nothing but the stop can end it in time.
  const recorded = camera.record({ maxSeconds: 60 });
  await pause(1000);
  camera.stopRecording();
  expect(await files.size((await recorded) ?? '')).toBeGreaterThan(1000);
});

it('closes the microphone too when the view goes in the middle of a recording', async () => {
  const opened: MediaStream[] = [];
  // Taken and bound before the spy is set: afterwards the name leads to the mock, which would call
  // itself, and the browser's method refuses to run without its own object.
  const getUserMedia = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices);
  const open = vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockImplementation(async (wanted) => {
    opened.push(await getUserMedia(wanted));
    return opened.at(-1) as MediaStream;
  });
  const recorded = (await openCamera()).record({ maxSeconds: 60 });
  // Recording opens a second stream beside the one of the view. Leaving earlier would not show
  // what becomes of both.
  await vi.waitFor(() => expect(opened).toHaveLength(2));
  await pause(500);
  leave();
  await recorded;
  // Comparing the whole list also proves that there were exactly two tracks, one for each stream.
  expect(opened.flatMap((stream) => stream.getTracks()).map((track) => track.readyState)).toEqual(['ended', 'ended']);
  open.mockRestore();
});

/** The rows of a QR code that reads "velmora:hi", a bit for each square. */
const CODE =
  '18olb mvr5 wpct wtp9 wsbh murl 18prz 2yo yzo8 as6k inam svxp k4op 3tn 18r9i mxn0 wnz5 wpko wpcn mxq4 18pw2';

it('reads a code in sight', async () => {
  // 21 squares of 10 pixels and a white margin of 40 on both sides make 290. A reader needs that
  // margin to find the code.
  const canvas = Object.assign(document.createElement('canvas'), { width: 290, height: 290 });
  const context = canvas.getContext('2d');
  if (!context) throw new Error('no canvas');
  const draw = () => {
    context.fillStyle = 'white';
    context.fillRect(0, 0, 290, 290);
    context.fillStyle = 'black';
    for (const [y, row] of CODE.split(' ').entries()) {
      // Base 36 drops the zeros in front, and padStart brings them back, or the row would shift to
      // the left. A row of value 5 becomes eighteen zeros and 101.
      const squares = Number.parseInt(row, 36).toString(2).padStart(21, '0');
      for (let x = 0; x < 21; x++) if (squares[x] === '1') context.fillRect(40 + x * 10, 40 + y * 10, 10, 10);
    }
  };
  const drawing = setInterval(draw, 50); // a canvas streams only what changes
  const open = vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockResolvedValue(canvas.captureStream());
  const onCode = vi.fn<(text: string) => void>();
  show(<Camera facing="back" onCode={onCode} style={{ height: 300 }} />);
  await vi.waitFor(() => expect(onCode).toHaveBeenCalledWith('velmora:hi'), 8000);
  clearInterval(drawing);
  open.mockRestore();
});

it('tells a video’s size and length and takes pictures of it', async () => {
  const { width, height, durationMs } = await videoFiles.facts(clip);
  expect(durationMs).toBeGreaterThan(1500);
  const stills = await videoFiles.stills({ uri: clip }, [0, 2800], { height: 60 });
  expect(stills).toMatchObject([{ height: 60 }, { height: 60 }]);
  // The width follows from the height: a clip of 640 by 480 gives stills of 80 by 60.
  expect(stills[0]?.width).toBe(Math.round((60 * width) / height));
  // Turned into text because toBe compares arrays by identity, and two with equal bytes would pass
  // as different pictures.
  const [first, second] = await Promise.all(
    stills.map(async ({ uri }) => String(await files.readPart(uri, 0, 100_000))),
  );
  expect(first).not.toBe(second);
});

it('writes a smaller video and tells how far it is', async () => {
  const fractions: number[] = [];
  const small = await videoFiles.compress(clip, { bitRate: 200_000, longSide: 160 }, (done) => fractions.push(done));
  const facts = await videoFiles.facts(small);
  expect(Math.max(facts.width, facts.height)).toBe(160);
  expect(facts.durationMs).toBeGreaterThan(1500);
  // Without any report at(-1) is undefined, which fails here too.
  expect(fractions.at(-1)).toBeGreaterThan(0.9);
}, 20_000);

it('crops and trims in one pass, one job at a time, and stops when told', async () => {
  const module = findVideoCrop();
  if (!module) throw new Error('no module');
  // The edges run from -1 to 1 with up as positive, so this is the left half at full height.
  const half = { left: -1, right: 0, top: 1, bottom: -1, outWidth: 100, outHeight: 150, videoBitrate: 500_000 };
  const job = module.crop(clip, { ...half, jobId: 'a', startMs: 500, endMs: 1200 });
  // Sent while the first job still runs. It has to be refused without harm to that job, whose
  // result is awaited next.
  await expect(module.crop(clip, { ...half, jobId: 'b', startMs: 0, endMs: 0 })).rejects.toMatchObject({
    code: 'ERR_VIDEO_CROP_BUSY',
  });
  const { uri } = await job;
  const { durationMs, ...size } = await module.probe(uri);
  expect(size).toEqual({ width: 100, height: 150 });
  // 700 ms were asked for, from 500 to 1200. The bounds leave room for pictures that the clip
  // lacks.
  expect(durationMs).toBeGreaterThan(400);
  expect(durationMs).toBeLessThan(1100);

  // That this job starts at all shows that the finished one no longer counts as busy. The pause
  // lets it get under way before it is cancelled.
  const stopped = module.crop(clip, { ...half, jobId: 'c', startMs: 0, endMs: 0 });
  await pause(200);
  await module.cancel();
  await expect(stopped).rejects.toMatchObject({ code: 'ERR_VIDEO_CROP_CANCELLED' });
}, 20_000);

it('plays a video in its view, with reports, to the end', async () => {
  const player = createVideoPlayer({ uri: clip }, { reportEveryMs: 50 });
  player.setMuted(true);
  show(<VideoView player={player} label="The clip" style={{ width: 200, height: 100 }} />);
  await ready(player);
  expect(box.querySelector('video')?.ariaLabel).toBe('The clip');

  const onTime = vi.fn<(position: number) => void>();
  const onEnd = vi.fn<() => void>();
  const release = player.listen({ onTime, onEnd });
  player.setRate(2);
  // The seek ends before playing begins, so no report may tell a position before 0.5.
  await player.seek(0.5);
  player.play();
  await vi.waitFor(() => expect(onEnd).toHaveBeenCalledOnce(), 5000);
  // The 2.5 seconds that are left take 1.25 at double rate, which is room for about 25 reports.
  // More than five is enough on a slow machine.
  expect(onTime.mock.calls.length).toBeGreaterThan(5);
  expect(Math.min(...onTime.mock.calls.map(([position]) => position))).toBeGreaterThanOrEqual(0.5);

  release();
  // Forgets the reports of the first run, so that the later check speaks only of the time after
  // release.
  onTime.mockClear();
  await player.replace({ uri: clip });
  await ready(player);
  // The rate outlives a change of the video, but position and playing begin anew.
  expect(player).toMatchObject({ playing: false, position: 0, rate: 2 });
  expect(onTime).not.toHaveBeenCalled();
  const seek = player.seek(1);
  player.release();
  await seek; // ends, though the video never gets there
});

it('begins with the first touch where a browser refuses sound before it, unless it was paused by then', async () => {
  const players = [createVideoPlayer({ uri: clip }), createVideoPlayer({ uri: clip })] as const;
  await Promise.all(players.map(ready));
  const refuse = () => Promise.reject(new DOMException('Nobody has touched the page.', 'NotAllowedError'));
  // Set on the prototype, so it meets the elements of both players, which exist already.
  const asked = vi.spyOn(HTMLMediaElement.prototype, 'play').mockImplementation(refuse);
  for (const player of players) player.play();
  players[1].pause();
  // Gives both refusals time to arrive. Only then does the browser's own play come back, for the
  // touch to reach.
  await pause(50);
  asked.mockRestore();
  expect(players.map(({ playing }) => playing)).toEqual([false, false]);
  dispatchEvent(new PointerEvent('pointerup'));
  // Nothing is awaited after the touch, so the first player has to count as playing at once.
  expect(players.map(({ playing }) => playing)).toEqual([true, false]);
  for (const player of players) player.release();
});

it('says so when something can’t be played', async () => {
  for (const uri of [`${files.cache}gone.mp4`, 'data:video/mp4;base64,AAAA']) {
    const onStatus = vi.fn<(status: string, error: string | null) => void>();
    const player = createVideoPlayer({ uri });
    // Listens in the same turn in which the player was made, before a failure that comes later can
    // pass unheard.
    player.listen({ onStatus });
    await vi.waitFor(() => expect(onStatus).toHaveBeenCalledWith('failed', expect.any(String)));
    player.release();
  }
});

it('records the microphone as MPEG-4 with its loudness, and plays it', async () => {
  const recording = await startAudioRecording();
  const levels: number[] = [];
  // Fifteen pauses of 80 ms make 1200 ms, longer than the second between two beeps, so at least
  // one falls into them. A missing level becomes NaN, which turns the maximum into NaN and fails
  // the test.
  for (let count = 0; count < 15; count++) {
    await pause(80);
    levels.push(recording.level() ?? Number.NaN);
  }
  expect(recording.lengthMs()).toBeGreaterThan(1000);
  const uri = (await recording.stop()) ?? '';
  expect(Math.max(...levels)).toBeGreaterThan(-50); // the beep
  expect(Math.max(...levels)).toBeLessThanOrEqual(0);
  // An MPEG-4 file begins with the length of its first box in four bytes, and the type of that box
  // follows in the next four.
  expect(String.fromCharCode(...(await files.readBytes(uri)).slice(4, 8))).toBe('ftyp');

  const player = createAudioPlayer(uri, { reportEveryMs: 50 });
  const onTime = vi.fn<(position: number) => void>();
  player.listen({ onTime });
  player.setVolume(0.1);
  await player.seek(0.5); // before it has loaded
  player.play();
  await vi.waitFor(() => expect(onTime.mock.calls.length).toBeGreaterThan(2), 5000);
  expect(Math.min(...onTime.mock.calls.map(([position]) => position))).toBeGreaterThanOrEqual(0.5);
  expect(player.duration).toBeGreaterThan(0.9);
  player.release();
  expect(player.playing).toBe(false);
});
