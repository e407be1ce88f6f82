/*
 * Runs the camera screen against a browser's camera and watches what it hands to its parent and
 * which files it leaves. Permissions are granted before each test, and `open` shows the screen for
 * a photo or a video. The cases cover closing too early, a held recording, another screen on top,
 * a refused camera and a gallery that fails. Some waits are fixed times, because a recording needs
 * real time to gather something.
 */
import { router } from 'expo-router';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { MomentStage } from '@/design/theme/stages';
import { answerPermission } from '@/platform/device/browserUnderTest.fake';
import { files } from '@/platform/files/files';
import { picker } from '@/platform/pictures/picker';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { MomentCamera } from './MomentCamera';
import type { CameraResult } from './useMomentCamera';

standStill();

const done = vi.fn<(result: CameraResult) => void>();
const refused = vi.fn<(sentence: string) => void>();
/**
 * Set by `open` and called after each test. The first test also closes the screen itself, so there
 * it is called twice.
 */
let close: () => void;

function open(kind: 'photo' | 'video') {
  close = show(
    <MomentStage>
      <MomentCamera kind={kind} onDone={done} onClose={() => {}} onRefused={refused} />
    </MomentStage>,
  );
}

beforeEach(async () => {
  // Given anew each time, since one test below denies the camera and the next must not inherit
  // that.
  await answerPermission('camera', 'granted');
  await answerPermission('microphone', 'granted');
});
afterEach(() => {
  close();
  vi.restoreAllMocks();
  // Later tests compare the whole list of calls, so a result from an earlier recording must not
  // remain in it.
  done.mockClear();
});

// A photo is closed with no wait after the click, while it is still being taken. A video gets two
// seconds, so that there is a recording to throw away.
it.each<[kind: 'photo' | 'video', shutter: string, name: RegExp, ms: number]>([
  ['photo', 'Take the photo', /\.jpg$/, 0],
  ['video', 'Start recording', /\.mp4$/, 2_000],
])('closed before a %s is there, it hands nothing back and keeps no file', async (kind, shutter, name, ms) => {
  const remove = vi.spyOn(files, 'remove');
  const record = vi.spyOn(MediaRecorder.prototype, 'start');
  const before = await files.list(files.cache);
  open(kind);
  await page.getByRole('button', { name: shutter }).click();
  // The click returns before the recorder has begun, so a video waits here for its start. For a
  // photo the count is 0 from the outset and this passes at once.
  await expect.poll(() => record.mock.calls.length).toBe(kind === 'video' ? 1 : 0);
  await new Promise((go) => setTimeout(go, ms));
  close();
  const removed = () => remove.mock.calls.filter(([file]) => name.test(file)).length;
  await expect.poll(removed).toBe(kind === 'photo' ? 2 : 1); // the picture as it was taken, and the cleaned one
  // Compared with the list from before the screen was opened, so a leftover under another name
  // would show up too.
  await expect.poll(() => files.list(files.cache)).toEqual(before);
  expect([done.mock.calls, refused.mock.calls]).toEqual([[], []]);
});

it('stops a held recording though the finger left before the camera had begun', async () => {
  open('video');
  const shutter = page.getByRole('button', { name: 'Start recording' });
  await expect.element(shutter).toBeEnabled();
  // Kept as an element, because the button's label changes while it records and the locator, which
  // goes by the name, would no longer find it for the release.
  const button = shutter.element();
  await new Promise((go) => setTimeout(go, 1_200)); // the camera is drawn anew once it knows of the microphone
  const { x, y } = button.getBoundingClientRect();
  // Press and release are sent apart, so that the test decides when the finger leaves. The point
  // lies 20 px inside the button's top left corner.
  const finger = (type: string) =>
    button.dispatchEvent(new MouseEvent(type, { bubbles: true, cancelable: true, clientX: x + 20, clientY: y + 20 }));
  // Set up before the press, so that the change of label can't be missed. An observer is told
  // right after the change, while polling might notice it later and make the hold longer than the
  // test wants.
  const begun = new Promise<void>((resolve) => {
    const watch = new MutationObserver(() => {
      if (!document.querySelector('[aria-label="Stop recording"]')) return;
      watch.disconnect();
      resolve();
    });
    watch.observe(document.body, { subtree: true, childList: true, attributes: true });
  });
  finger('mousedown');
  await begun;
  finger('mouseup');
  // The button has its first name again only when the recording has stopped.
  await expect.element(shutter).toBeVisible();
});

it('keeps what was recorded until a call covered it, and leaves the camera to that', async () => {
  open('video');
  await page.getByRole('button', { name: 'Start recording' }).click();
  await expect.element(page.getByRole('button', { name: 'Stop recording' })).toBeVisible();
  await new Promise((go) => setTimeout(go, 1_500));
  // Another route covers the screen without closing it. Nobody presses stop, so the video that
  // arrives below has to come from being covered.
  router.push('/elsewhere' as '/');
  await expect.poll(() => done.mock.calls.map(([{ kind }]) => kind)).toEqual(['video']);
  // With no video element left, the page no longer shows the camera's picture, and whatever lies
  // on top can have the camera.
  await expect.poll(() => document.querySelectorAll('video').length).toBe(0);
  router.back();
  await expect.element(page.getByRole('button', { name: 'Start recording' })).toBeEnabled();
});

it('says so when it may not use the camera, and still opens the gallery', async () => {
  await answerPermission('camera', 'denied');
  open('photo');
  await expect.element(page.getByText(/^Velmora can't use your camera/)).toBeVisible();
  await expect.element(page.getByRole('button', { name: 'Take the photo' })).toBeDisabled();
  await expect.element(page.getByRole('button', { name: 'Gallery' })).toBeEnabled();
});

it('says why a video from the gallery was not taken', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  // The sentence expected below speaks of the video and not of "broken": the user is not shown the
  // error's own text.
  vi.spyOn(picker, 'fromLibrary').mockRejectedValue(new Error('broken'));
  open('video');
  await page.getByRole('button', { name: 'Gallery' }).click();
  await expect.poll(() => refused.mock.calls).toEqual([["We couldn't open that video. Try another one."]]);
});
