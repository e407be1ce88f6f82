/*
 * Checks when `createInviteCode` reads a code anew: at its end, back online, or on the return to
 * the app. Time is faked, and `open` supplies the reads and the phone's signals, so each test
 * decides when an answer arrives and in which order. Reads are numbered from 0, while `asked`
 * tells how many there were.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createListeners } from '@/listeners';
import { createInviteCode } from './inviteCode';

const NOON = Date.UTC(2026, 4, 1, 12);
const MINUTE = 60_000;

beforeEach(() => {
  // Lets the dynamic imports below load new modules, so that a clock set in one run doesn't carry
  // over to the next.
  vi.resetModules();
  vi.useFakeTimers({ now: NOON });
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

type Read = { code: string; until: number | null };

/** A screen that shows a room's code. The test answers each read when it wants. */
function open(create = createInviteCode) {
  // Holds one function per read, in the order of asking, that settles it with a code or an error.
  const reads: ((answer: Read | Error) => void)[] = [];
  const front = createListeners<[boolean]>();
  const online = createListeners();
  let isInFront = true;
  const invite = create('room', {
    read: () =>
      new Promise((resolve, reject) => {
        reads.push((answer) => (answer instanceof Error ? reject(answer) : resolve(answer)));
      }),
    isInFront: () => isInFront,
    onFrontChange: front.add,
    onBackOnline: online.add,
  });
  return {
    ...invite,
    asked: () => reads.length,
    // Advancing by 0 ms lets the pending promise callbacks run, so the state is up to date when
    // this returns.
    async answer(nth: number, answer: Read | Error) {
      reads[nth]?.(answer);
      await vi.advanceTimersByTimeAsync(0);
    },
    backOnline: () => online.tell(),
    // The flag changes before the listeners hear of it, so both ways of asking agree.
    toFront(inFront: boolean) {
      isInFront = inFront;
      front.tell(inFront);
    },
  };
}

// `ahead` is how far the backend's clock is before the phone's, so a slow phone has a positive
// value.
it.each([
  ['a minute slow', MINUTE],
  ['right', 0],
  ['a minute fast', -MINUTE],
])("reads the next code half a second after the backend's end of the last, on a phone that is %s", async (_, ahead) => {
  const { serverClock } = await import('@/backend/client/serverClock');
  await serverClock.sync(async () => new Date(Date.now() + ahead).toISOString());
  // Imported after the reset, like the clock above, so both use the same clock module and the
  // offset counts.
  const screen = open((await import('./inviteCode')).createInviteCode);
  const release = screen.start();
  await screen.answer(0, { code: 'FIRST1', until: NOON + ahead + 10 * MINUTE });
  // The timer is set to 600,000 + 500 ms whatever the offset, since `until` and `serverNow` both
  // contain it. At 600,400 ms nothing has been asked; 100 ms later the second read starts, with
  // the old code still showing.
  await vi.advanceTimersByTimeAsync(10 * MINUTE + 400);
  expect(screen.asked()).toBe(1);
  await vi.advanceTimersByTimeAsync(100);
  expect([screen.asked(), screen.state.get().code]).toEqual([2, 'FIRST1']);
  await screen.answer(1, { code: 'SECOND', until: NOON + ahead + 20 * MINUTE });
  expect(screen.state.get().code).toBe('SECOND');
  release();
  // The second code would have ended within this hour, so a timer left running would show up as a
  // third read.
  await vi.advanceTimersByTimeAsync(60 * MINUTE);
  expect(screen.asked()).toBe(2);
});

it('asks no more than once for a code that has ended already', async () => {
  const screen = open();
  screen.start();
  // The end is 1 ms past, which gives 499 ms and is raised to the minimum of 1000.
  await screen.answer(0, { code: 'LAPSED', until: NOON - 1 });
  await vi.advanceTimersByTimeAsync(999);
  expect(screen.asked()).toBe(1);
  await vi.advanceTimersByTimeAsync(1);
  // The same end again sets no new timer, which keeps the backend from being asked every second.
  await screen.answer(1, { code: 'LAPSED', until: NOON - 1 });
  await vi.advanceTimersByTimeAsync(60 * MINUTE);
  expect(screen.asked()).toBe(2);
});

it('keeps a code whose next one could not be read, and tries again once the phone is back online', async () => {
  const screen = open();
  screen.start();
  await screen.answer(0, new Error('no answer'));
  expect(screen.state.get()).toMatchObject({
    code: null,
    loading: false,
    error: "We couldn't load the invite code. Try again in a moment.",
  });
  screen.backOnline();
  await screen.answer(1, { code: 'FIRST1', until: NOON + MINUTE });
  expect(screen.state.get()).toMatchObject({ code: 'FIRST1', error: null });
  // The timer fires after 60.5 s and starts the third read. Its failure sets no further timer, so
  // only a signal such as being back online leads to the fourth.
  await vi.advanceTimersByTimeAsync(2 * MINUTE);
  await screen.answer(2, new Error('no answer'));
  expect(screen.state.get().code).toBe('FIRST1');
  screen.backOnline();
  expect(screen.asked()).toBe(4);
});

it('reads nothing behind other apps, and a lapsed code on the return', async () => {
  const screen = open();
  screen.start();
  await screen.answer(0, { code: 'FIRST1', until: NOON + 10 * MINUTE });
  screen.toFront(false);
  screen.toFront(true);
  expect(screen.asked()).toBe(1); // it is still good
  screen.toFront(false);
  // The timer fires after 10 minutes but reads nothing, as the app isn't in front. The return
  // finds the code lapsed and reads at once.
  await vi.advanceTimersByTimeAsync(30 * MINUTE);
  expect(screen.asked()).toBe(1);
  screen.toFront(true);
  expect(screen.asked()).toBe(2);
});

it('shows the code asked for last, whichever answer comes last', async () => {
  const screen = open();
  screen.start();
  // The second read starts before the first has answered, which makes the first one outdated. Its
  // late answer is dropped.
  void screen.reload();
  await screen.answer(1, { code: 'SECOND', until: null });
  await screen.answer(0, { code: 'FIRST1', until: null });
  expect(screen.state.get().code).toBe('SECOND');
});
