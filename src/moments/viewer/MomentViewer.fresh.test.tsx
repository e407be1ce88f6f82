/*
 * Runs the viewer in a browser against a staged backend and a hand-driven video player. The tests
 * cover what changes while the viewer is open: a video that ends, a moment that expires, a failed
 * read, a lost connection. Each test mounts through show and keeps the returned function in
 * release, which is called after the test. Playback has no clock here: a video ends only when a
 * test calls its onEnd.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { router } from 'expo-router';
import { addresses } from '@/backend/media/signedAddresses';
import type { PlayerEvents } from '@/platform/pictures/player.types';
import { createVideoPlayer } from '@/platform/pictures/video';
import type { CreateVideoPlayer } from '@/platform/pictures/video.types';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { momentId, MomentsStage } from '../moments.fake';
import { MomentsRow } from '../MomentsRow';
import { MomentViewer } from './MomentViewer';

// The view draws nothing, so the tests judge a film by its player's state and by the labels around
// it.
vi.mock('@/platform/pictures/video', () => ({ createVideoPlayer: vi.fn<CreateVideoPlayer>(), VideoView: () => null }));

standStill();

let release = () => {};
// The arrow reads release when the test is over. Passing release itself would bind the empty
// function from above, and nothing would be taken down.
afterEach(() => release());

/** The player that was made last. */
let video: { events: PlayerEvents; playing: boolean };
beforeEach(() => {
  vi.mocked(createVideoPlayer).mockImplementation(() => {
    // Each player keeps its own record in made, while video points to the newest. A late pause or
    // release of an older player therefore can not change the state that a test reads from the
    // newer one.
    const made: typeof video = (video = { events: {}, playing: false });
    return {
      duration: 2,
      play: () => (made.playing = true),
      pause: () => (made.playing = false),
      listen: (events: PlayerEvents) => {
        made.events = events;
        // Once the listener is removed there is no onEnd left, so ending a film that is no longer
        // shown does nothing.
        return () => (made.events = {});
      },
      release: () => (made.playing = false),
    } as never;
  });
});

type Stage = Omit<Parameters<typeof MomentsStage>[0], 'children'>;

function open(hoursAgo: number, stage: Stage) {
  release = show(
    <MomentsStage {...stage}>
      <MomentViewer openedId={momentId(hoursAgo)} />
    </MomentsStage>,
  );
}

const button = (name: string) => page.getByRole('button', { name, exact: true });
const isShown = (words: string) => expect.element(page.getByText(words, { exact: true })).toBeVisible();
const isMoment = (place: string) => expect.element(page.getByRole('img', { name: `Moment ${place}` })).toBeVisible();

const film = { by: 1, hoursAgo: 3, fields: { kind: 'video', media_path: 'photo.jpg' } };

it('steps on when a video ends, but neither under its report nor under another screen', async () => {
  const filed = vi.fn<(body: unknown) => void>();
  // The film is three hours old and the other moment two. The viewer goes from old to new, so the
  // film is the first of two although it is listed last.
  open(3, {
    moments: [{ by: 1, hoursAgo: 2 }, film],
    answers: { reports: ({ body }) => filed(body) },
  });
  await isMoment('1 of 2');
  // There is no player until the film's source is ready, hence the question mark and the polling.
  await expect.poll(() => video?.playing).toBe(true);

  await button('Report this moment').click();
  await expect.poll(() => video.playing).toBe(false);
  // A player can still report its end after it was paused. With the report open this must not step
  // on, or the user would lose the moment that they are reporting.
  video.events.onEnd?.(); // it was at its end already
  await page.getByRole('radio').first().click();
  await button('Send report').click();
  await isShown('Report sent.');
  expect(filed).toHaveBeenCalledWith(expect.objectContaining({ spark_id: momentId(3) }));
  await button('Done').click();
  await isMoment('1 of 2');
  await expect.poll(() => video.playing).toBe(true);

  await button('Reply in chat').click();
  await expect.element(page.getByText(/^At \/thread\//)).toBeVisible();
  expect(video.playing).toBe(false);
  // The same late end under another screen: the viewer is still mounted there, and has to be on
  // the first moment after going back.
  video.events.onEnd?.();
  router.back();
  await isMoment('1 of 2');
  await expect.poll(() => video.playing).toBe(true);
  video.events.onEnd?.();
  await isMoment('2 of 2');
});

it('ends with the moment that it shows', async () => {
  // Long enough for the moment to be seen first, short enough to wait for. The last check proves
  // that the notice did not come early.
  const end = Date.now() + 1_500;
  open(2, { moments: [{ by: 1, hoursAgo: 2, fields: { expires_at: new Date(end).toISOString() } }] });
  await isShown('Noor, 2 hours ago');
  await isShown('This moment has ended. Moments last 24 hours.');
  expect(Date.now()).toBeGreaterThanOrEqual(end);
});

it('says that a moment has ended which is not there, once that is known', async () => {
  const answer = Promise.withResolvers();
  open(9, { answers: { sparks: () => answer.promise } });
  // Gives a wrong notice time to appear. While the answer is open there must be neither a Close
  // button nor a claim that the moment has ended.
  await new Promise((go) => setTimeout(go, 200));
  expect(button('Close').query()).toBeNull();
  answer.resolve([]);
  await isShown('This moment has ended. Moments last 24 hours.');
});

it('reads again after a failure, and shows nothing meanwhile', async () => {
  const second = Promise.withResolvers();
  // Each read takes the next answer from the list. The second stays open until the test resolves
  // it, so the state between the retry and its answer can be looked at.
  const answers = [() => Promise.reject(new TypeError('Failed to fetch')), () => second.promise];
  open(2, { answers: { sparks: () => answers.shift()?.() } });
  await expect.element(button('Try again')).toBeVisible();
  await button('Try again').click();
  await expect.element(button('Try again')).not.toBeInTheDocument();
  second.resolve([]);
  await isShown('This moment has ended. Moments last 24 hours.');
});

it('tells of each look at a moment, and counts it as seen before the backend does', async () => {
  const told: unknown[] = [];
  const stage = {
    moments: [1, 2].map((hoursAgo) => ({ by: 1, hoursAgo })),
    answers: {
      // Noted first and then failed, so the backend never confirms a look. The row can turn to
      // "all seen" only from what the app itself remembers.
      mark_spark_seen({ body }: { body: Record<string, unknown> }) {
        told.push(body.p_spark);
        throw new TypeError('Failed to fetch');
      },
    },
  };
  // Row and viewer share one stage, so the row's label shows what the viewer has marked as seen.
  release = show(
    <MomentsStage {...stage}>
      <MomentsRow />
      <MomentViewer openedId={momentId(2)} />
    </MomentsStage>,
  );
  await expect.element(button('Noor, new moment')).toBeVisible();
  await button('Next moment').click();
  await expect.element(button('Noor, all seen')).toBeVisible();
  await button('Previous moment').click();
  await isMoment('1 of 2');
  // Going back to a moment tells of it again, so the older one is there twice: looks are not
  // reduced to one for each moment.
  expect(told).toEqual([momentId(2), momentId(1), momentId(2)]);
});

it('says that a photo can not be shown', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  open(2, { moments: [{ by: 1, hoursAgo: 2, fields: { kind: 'photo', body: null, media_path: 'gone.jpg' } }] });
  await expect.element(page.getByText("We couldn't show this. Try again later.")).toBeVisible();
});

it('shows a photo as soon as there is a connection', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  // Replacing the getter fires no event, so the change has to be announced by hand, both here and
  // when the connection returns.
  const onLine = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  dispatchEvent(new Event('offline'));
  open(2, { moments: [{ by: 1, hoursAgo: 2, fields: { kind: 'photo', body: null, media_path: 'late.jpg' } }] });
  const failure = page.getByText("We couldn't show this. Try again later.");
  await expect.element(failure).toBeVisible();
  const { signed } = addresses.get();
  // Lends late.jpg the signed address of photo.jpg, so that there is a real picture to load once
  // the connection is back.
  signed.set('moments/late.jpg', { url: '', until: 0, ...signed.get('moments/photo.jpg') });
  // The getter has to be restored before the event goes out, or whoever reads it on that event
  // would still find the phone offline.
  onLine.mockRestore();
  dispatchEvent(new Event('online'));
  await expect.element(page.getByRole('img', { name: /^Photo from/ })).toBeVisible();
  await expect.element(failure).not.toBeInTheDocument();
});
