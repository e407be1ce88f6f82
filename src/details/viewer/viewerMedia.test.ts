/*
 * Checks the loading of a viewer page on two levels. A table feeds single events to the pure step
 * function, and the later tests run the real media object on a fake clock with a signer that
 * answers on demand. Those follow the order of questions, their `fresh` flags and the state shown
 * after each answer.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { SignedMedia } from '@/backend/media/signedAddresses';
import { LOAD_START, type ViewerLoadEvent, type ViewerLoadState, viewerLoadLine, viewerLoadStep } from './viewerLoad';
import { createViewerMedia } from './viewerMedia';

/**
 * Expiry times count from 0, where the fake clock starts, so the default address lasts one hour.
 */
const HOUR = 3_600_000;
const signed = (url: string, until = HOUR) => ({ url, until });
const ready = (url: string, reloads = 0): ViewerLoadState => ({ s: 'ready', ...signed(url), reloads });
const answer = (given: SignedMedia): ViewerLoadEvent => ({ t: 'answer', answer: given });
/**
 * One reload is already spent here, so this is also what a first `loadFailed` leads to.
 */
const signing: ViewerLoadState = { s: 'signing', reloads: 1 };
const refused: ViewerLoadState = { s: 'refused' };
const noSign: ViewerLoadState = { s: 'failed', why: 'sign' };
const noLoad: ViewerLoadState = { s: 'failed', why: 'load' };

// Each row is a state, an event and the state after it. A new address keeps the count of reloads,
// as from 1 to 1 in the second row, while a failed state has none to keep and begins again at 0.
it.each<[ViewerLoadState, ViewerLoadEvent, ViewerLoadState]>([
  [signing, answer(signed('a')), ready('a', 1)],
  [ready('a', 1), answer(signed('b')), ready('b', 1)],
  [noLoad, answer(signed('b')), ready('b')],
  [ready('a'), answer('refused'), refused],
  [ready('a'), answer('failed'), ready('a')],
  [signing, answer('failed'), noSign],
  [refused, answer('failed'), noSign],
  [ready('a'), { t: 'loadFailed' }, signing],
  [ready('a', 1), { t: 'loadFailed' }, noLoad],
  [signing, { t: 'loadFailed' }, signing],
  [noLoad, { t: 'retry' }, LOAD_START],
  [refused, { t: 'retry' }, refused],
])('%o goes on after %o as %o', (state, event, next) => {
  expect(viewerLoadStep(state, event)).toEqual(next);
});

it('says why there is nothing to see', () => {
  expect([ready('a'), refused, noSign, noLoad].map((state) => viewerLoadLine(state, 'video'))).toEqual([
    null,
    'This video can no longer be shown.',
    "This video didn't load. Check your connection and try again.",
    "This video couldn't be played. Try again.",
  ]);
});

/** A page whose questions for an address the test answers when it likes. */
function openPage() {
  // Questions in the order they were asked, so `asked[0]` is the first address and later entries
  // are renewals or reloads.
  const asked: { fresh: boolean | undefined; answer: (given: SignedMedia) => Promise<unknown> }[] = [];
  const media = createViewerMedia(
    'a.jpg',
    (_bucket, _path, { fresh } = {}) =>
      new Promise((resolve) => {
        // Advancing by 0 ms lets the pending promises run, and any timer due at once, so the state
        // has settled when the caller goes on.
        asked.push({ fresh, answer: (given) => (resolve(given), vi.advanceTimersByTimeAsync(0)) });
      }),
  );
  const leave = media.start();
  return { asked, media, leave, shown: () => media.state.get() };
}

beforeEach(() => void vi.useFakeTimers({ now: 0 }));
afterEach(() => void vi.useRealTimers());

it('renews the address before it runs out, and keeps the old one for as long as that fails', async () => {
  const { asked, shown, leave } = openPage();
  await asked[0]?.answer(signed('a'));
  // Renewal is due 120,000 ms before the end, at 3,480,000. This stops one millisecond short of
  // it.
  await vi.advanceTimersByTimeAsync(HOUR - 120_001);
  expect(asked).toHaveLength(1);
  await vi.advanceTimersByTimeAsync(1);
  // Both renewals fail, and each is followed by another question after 30 seconds, with the old
  // address still shown.
  for (const failed of [1, 2]) {
    await asked[failed]?.answer('failed');
    expect(shown()).toEqual(ready('a'));
    await vi.advanceTimersByTimeAsync(30_000);
  }
  expect(asked.map(({ fresh }) => fresh)).toEqual([false, true, true, true]);
  await asked[3]?.answer(signed('b', 2 * HOUR));
  expect(shown()).toMatchObject({ s: 'ready', url: 'b' });
  // The clock stands at 3,540,000 and the new address is renewed at 7,080,000, so an hour is
  // enough to bring the fifth question.
  await vi.advanceTimersByTimeAsync(HOUR);
  expect(asked).toHaveLength(5);
  // Leaving makes the open question stale: its refusal changes nothing, and no further timer is
  // set.
  leave();
  await asked[4]?.answer('refused');
  await vi.advanceTimersByTimeAsync(HOUR);
  expect([asked.length, shown().s]).toEqual([5, 'ready']);
});

it('asks once more for a file that doesn’t load, however often and late that is told', async () => {
  const { asked, media, shown } = openPage();
  await asked[0]?.answer(signed('a', 120_000)); // which is to be renewed at once
  media.loadFailed();
  // The first report has already moved the state to signing, where a second one is ignored.
  media.loadFailed();
  expect(asked.map(({ fresh }) => fresh)).toEqual([false, true, true]);
  await asked[1]?.answer('refused'); // the renewal, of an address that nobody uses any more
  expect(shown()).toEqual(signing);
  await asked[2]?.answer(signed('b'));
  // The reload kept its count of 1, so this failure is final.
  media.loadFailed();
  expect(shown()).toEqual(noLoad);
  // A failed state sets no timer, and the renewal planned for the last address was cancelled on
  // the way there.
  await vi.advanceTimersByTimeAsync(HOUR);
  expect(asked).toHaveLength(3);
  // Starts over with a count of 0, which gives the file its one reload back.
  media.retry();
  await asked[3]?.answer(signed('c'));
  expect(shown()).toEqual(ready('c'));
});
