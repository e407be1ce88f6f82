/*
 * Drives the composer through its public methods while the test holds back the answers it waits
 * for: the people, the cut of a video and the crop of a photo. `open` builds the composer around
 * those held answers and records what is shared and dropped. Each test then acts between a
 * question and its answer, which is where closing, editing or a second tap can change the outcome.
 * Fake timers let pending promises run on without real time passing.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { setOwner } from '@/backend/data/owner';
import { storage } from '@/platform/kept/storage';
import type { AudienceRoom } from '../audience/audience';
import { createAudienceLoader } from '../audience/audienceLoader';
import type { AudienceData } from '../audience/loadAudience';
import { type CroppedVideo } from '../edit/videoCrop';
import { type CropOptions, VideoCropError } from '../edit/videoCropPlan';
import type { MomentShare } from '../outbox/MomentOutboxContext';
import { createComposer } from './composer';
import type { ComposerState, MomentKind } from './composerState';

/**
 * `userId` is what an audience picks by and `memberId` is what a share is addressed to, so picking
 * `noor` must yield `noor-home`. The owner, `ada`, is left out of the recipients.
 */
const people = ['ada', 'noor', 'sam'].map((userId) => ({
  userId,
  memberId: `${userId}-home`,
  name: userId,
  isSelf: userId === 'ada',
}));
const home: AudienceRoom = { id: 'home', name: 'Home', kind: 'family', people };
const data: AudienceData = { rooms: [home], blocked: [], tones: new Map() };
const everyone = [{ roomId: 'home', recipients: ['noor-home', 'sam-home'] }];
const cut: CroppedVideo = { uri: 'cut.mp4', width: 720, height: 1_280, durationMs: 10_000 };

/** What the composer waits for, answered by the test. */
function answers<Answer>() {
  // Questions are answered in the order they were asked, so a test with two loads settles the
  // older one first.
  const waiting: { resolve(answer: Answer): void; reject(error: Error): void }[] = [];
  return {
    ask: () => new Promise<Answer>((resolve, reject) => waiting.push({ resolve, reject })),
    async give(answer: Answer | Error) {
      // With nothing waiting, `give` does nothing and the answer is lost, so the question must
      // have been asked before.
      const next = waiting.shift();
      if (answer instanceof Error) next?.reject(answer);
      else next?.resolve(answer);
      await settled();
    },
  };
}
/**
 * Advancing by 0 ms moves no clock but lets queued promise callbacks run, so the composer has
 * taken its next steps before the test looks.
 */
const settled = () => vi.advanceTimersByTimeAsync(0);

/**
 * Starts the composer and its loader. With `arePeopleThere` false the load is left hanging, for
 * the test to answer or fail.
 */
async function open({ kind = 'text' as MomentKind, canCut = true, arePeopleThere = true } = {}) {
  const loads = answers<AudienceData>();
  const cuts = answers<CroppedVideo>();
  const photos = answers<{ uri: string; width: number; height: number }>();
  const shared: MomentShare[] = [];
  const dropped: string[] = [];
  const cutWith: CropOptions[] = [];
  const leave = vi.fn<() => void>();
  const cancelVideoCrop = vi.fn<() => Promise<void>>(async () => {});
  const loader = createAudienceLoader(loads.ask);
  const composer = createComposer(kind, {
    people: loader,
    canCut,
    cropPhoto: photos.ask,
    cropVideo(_, options) {
      cutWith.push(options);
      return cuts.ask();
    },
    cancelVideoCrop,
    dropVideo: async (uri) => void dropped.push(uri),
    share: (share) => shared.push(share),
    leave,
  });
  const close = composer.start();
  // The failure is swallowed here, since a test may reject this load on purpose and an unhandled
  // rejection would fail the run.
  void loader.start().catch(() => {});
  if (arePeopleThere) await loads.give(data);
  await settled();
  // Reads the store afresh at each call, so it shows the state after the latest step.
  const now = <Field extends keyof ComposerState>(field: Field) => composer.state.get()[field];
  return { composer, close, now, loads, cuts, photos, shared, dropped, cutWith, leave, cancelVideoCrop };
}

const film = (durationMs?: number, uri = 'film.mp4') => ({ kind: 'video', uri, durationMs }) as const;

beforeEach(() => {
  vi.useFakeTimers();
  // Failures are provoked on purpose here, and their output would clutter the run.
  vi.spyOn(console, 'error').mockImplementation(() => {});
  setOwner('ada');
});
afterEach(async () => {
  vi.useRealTimers();
  setOwner(null);
  // The draft is kept in storage, so the words of one test would otherwise turn up in the next.
  await storage.remove(...(await storage.keys('velmora.draft.')));
});

type Opened = Awaited<ReturnType<typeof open>>;

it.each<[string, { arePeopleThere: boolean }, (opened: Opened) => Promise<void>, string[]]>([
  ['the people load', { arePeopleThere: false }, ({ loads }) => loads.give(data), ['film.mp4']],
  ['the people fail to load', { arePeopleThere: false }, ({ loads }) => loads.give(new Error()), ['film.mp4']],
  ['a video is cut', { arePeopleThere: true }, ({ cuts }) => cuts.give(cut), ['film.mp4', 'cut.mp4']],
  [
    'a cut is stopped',
    { arePeopleThere: true },
    ({ cuts }) => cuts.give(new VideoCropError('cancelled', 'The crop was stopped.')),
    ['film.mp4'],
  ],
])('closed while %s, it posts nothing and leaves no video behind', async (_, how, answer, files) => {
  const opened = await open({ kind: 'video', ...how });
  const { composer, close, shared, dropped, cutWith, leave, cancelVideoCrop } = opened;
  // 45 seconds needs a cut, so once the people are there the share stops at `cropVideo`; without
  // them it stops earlier, at the wait for the load.
  composer.fromCamera(film(45_000));
  void composer.share();
  await settled();
  close();
  await answer(opened);
  expect(shared).toEqual([]);
  expect(leave).not.toHaveBeenCalled(); // another screen would close
  // Closing drops the film itself. A cut that arrives afterwards is a second file that belongs to
  // nobody, so it is dropped as well.
  expect(dropped).toEqual(files);
  // Without people no cut has begun, so there is none to cancel either.
  const cuts = how.arePeopleThere ? 1 : 0;
  expect([cutWith.length, cancelVideoCrop.mock.calls.length]).toEqual([cuts, cuts]);
});

it('shares the cut of a long video, with the words and for the people that were chosen meanwhile', async () => {
  const { composer, close, now, cuts, shared, dropped, cutWith } = await open({ kind: 'video' });
  composer.fromCamera(film(45_000));
  composer.write('Before');
  void composer.share();
  await settled();
  // The range was set when the video came in: the first 30 seconds of 45.
  expect(cutWith).toMatchObject([{ startMs: 0, endMs: 30_000 }]);

  composer.choose('text');
  composer.open('camera');
  composer.open('crop');
  // While a cut is running, a change of kind and the opening of camera or crop are ignored.
  expect([now('kind'), now('open')]).toEqual(['video', null]);
  // Words, caption place, font and audience are read only after the cut, so these changes still
  // count. The spaces around the words are trimmed on handing over.
  composer.write('  After ');
  composer.moveCaption({ x: 0.2, y: 0.3 });
  composer.changeFont();
  composer.setAudience({ mode: 'only', people: ['noor'] });
  await cuts.give(cut);
  expect(shared).toEqual([
    {
      targets: [{ roomId: 'home', recipients: ['noor-home'] }],
      kind: 'video',
      caption: 'After',
      uri: 'cut.mp4',
      captionAt: { x: 0.2, y: 0.3 },
      look: { font: 'serif', ground: null },
    },
  ]);
  // Handing over has already ended the composer's life, so this call returns at once.
  await composer.share(); // a second tap while the screen leaves
  close();
  expect(shared).toHaveLength(1);
  // The film was dropped when its cut replaced it. The cut itself was handed over, so closing must
  // leave that file alone.
  expect(dropped).toEqual(['film.mp4']);
});

it('does not share under the hands of who still says who sees it, or writes', async () => {
  const { composer, now, cuts, shared } = await open({ kind: 'video' });
  composer.fromCamera(film(45_000));
  void composer.share();
  await settled();
  // The people sheet is the one thing that may open during a cut. An open sheet holds back the
  // hand-over.
  composer.open('who');
  composer.setAudience({ mode: 'except', people: [] });
  await cuts.give(cut);
  // The finished cut is kept in place of the film, so sharing again needs no second cut.
  expect([shared, now('isWorking'), now('video')?.uri]).toEqual([[], false, 'cut.mp4']);
  composer.setAudience({ mode: 'only', people: [] });
  composer.close();
  await composer.share();
  // An empty choice is refused, and the sheet opens where it can be mended.
  expect([now('error'), now('open')]).toEqual(['Pick at least one person to send it to.', 'who']);
  composer.setAudience({ mode: 'except', people: ['sam'] });
  composer.close();
  await composer.share();
  expect(shared).toMatchObject([{ targets: [{ recipients: ['noor-home'] }], uri: 'cut.mp4' }]);
});

it('waits for the people, and says when they cannot be had', async () => {
  const { composer, now, loads, shared } = await open({ arePeopleThere: false });
  composer.write('Hello');
  void composer.share();
  await settled();
  expect(now('isWaiting')).toBe(true);
  await loads.give(new Error('offline'));
  expect(now('error')).toBe("We couldn't load your people. Check your connection, then tap Share again.");
  void composer.share();
  await settled();
  await loads.give(data); // the load that began by itself
  expect(shared).toEqual([
    {
      targets: everyone,
      kind: 'text',
      caption: 'Hello',
      uri: undefined,
      captionAt: null,
      look: { font: 'clean', ground: 'plum' },
    },
  ]);
});

it.each<[Error, string | null]>([
  [new VideoCropError('busy', "We couldn't crop that video."), "We couldn't crop that video."],
  [new Error('anything'), "We couldn't trim that video."],
  [new VideoCropError('cancelled', 'The crop was stopped.'), null],
])('keeps the video when its cut fails with %o', async (error, said) => {
  const { composer, now, cuts, shared, dropped } = await open({ kind: 'video' });
  composer.fromCamera(film(5_000));
  // Two of five seconds is not the whole, so this video is cut although it is short enough to
  // share.
  composer.trim({ startMs: 0, endMs: 2_000 });
  void composer.share();
  await settled();
  await cuts.give(error);
  // Whatever the failure, the work ends and the original stays for another try. A stopped cut says
  // nothing, an error of the crop module brings its own message, and others get a general one.
  expect([now('error'), now('isWorking'), now('cut'), now('video')?.uri]).toEqual([said, false, null, 'film.mp4']);
  expect([shared, dropped]).toEqual([[], []]);
});

// 30,400 ms still passes as 30 seconds, so it goes out whole even without a crop module.
it.each<[canCut: boolean, lengthMs: number, said: string | null]>([
  [true, 30_400, null],
  [false, 30_400, null],
  [false, 45_000, 'This video is longer than 30 seconds. Choose a shorter one.'],
])('with a crop module: %s, a whole video of %s ms is not cut; refused with %s', async (canCut, length, said) => {
  const { composer, now, shared, cutWith } = await open({ kind: 'video', canCut });
  // The camera gave no duration here, so the length is unknown until the player reports it.
  composer.fromCamera(film());
  composer.learnLength('film.mp4', length);
  // A length once known is not overwritten, so 7 changes nothing.
  composer.learnLength('film.mp4', 7);
  expect(now('video')?.lengthMs).toBe(length);
  // A crop of the full frame counts as no crop and must not cause a cut.
  composer.chooseCrop({ x: 0, y: 0, width: 1, height: 1 });
  await composer.share();
  expect([now('error'), shared.length, cutWith]).toEqual([said, said ? 0 : 1, []]);
});

it('lets go of a video that another one replaces, or that is not what was shared', async () => {
  const { composer, close, dropped, shared } = await open({ kind: 'video' });
  composer.fromCamera(film(1_000, 'one.mp4'));
  composer.fromCamera(film(1_000, 'two.mp4'));
  // The video is kept when the kind changes, so two.mp4 still belongs to the composer and is
  // dropped only on closing.
  composer.choose('text');
  composer.write('Only words');
  await composer.share();
  close();
  expect(shared).toMatchObject([{ kind: 'text', uri: undefined }]);
  expect(dropped).toEqual(['one.mp4', 'two.mp4']);
});

it('crops a photo unless the user has thought better of it', async () => {
  const { composer, now, photos } = await open({ kind: 'photo' });
  const photo = { uri: 'photo.jpg', width: 400, height: 300 };
  const part = { x: 0, y: 0, width: 0.5, height: 0.5 };
  composer.fromCamera({ kind: 'photo', photo });
  const crop = () => {
    composer.open('crop');
    void composer.cropPhoto(part);
  };
  crop();
  // Closing the crop is how the user cancels. The crop still runs to its end, but its result is
  // not taken.
  composer.close();
  await photos.give({ ...photo, uri: 'cropped.jpg' });
  expect([now('photo')?.uri, now('isWorking')]).toEqual(['photo.jpg', false]);
  crop();
  await photos.give(new Error('no room'));
  expect([now('error'), now('open')]).toEqual(["We couldn't crop that photo. Try again.", null]);
  crop();
  await photos.give({ ...photo, uri: 'cropped.jpg' });
  expect([now('photo')?.uri, now('open')]).toEqual(['cropped.jpg', null]);
});

it('shows a caption only where there are words', async () => {
  const { composer, now, shared } = await open({ kind: 'photo' });
  composer.fromCamera({ kind: 'photo', photo: { uri: 'photo.jpg', width: 400, height: 300 } });
  composer.placeCaption({ x: 0, y: 1 });
  // The point is moved inside the frame, from 0 to 0.05 across and from 1 to 0.8 down.
  expect(now('captionAt')).toEqual({ x: 0.05, y: 0.8 });
  // Spaces alone count as no words, so ending the caption takes its place away too.
  composer.write('   ');
  composer.endCaption();
  expect(now('captionAt')).toBeNull();
  await composer.share();
  expect(shared).toMatchObject([{ caption: '', captionAt: null }]);
});
