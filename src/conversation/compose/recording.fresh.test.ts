/*
 * Drives a recording with fake timers, a microphone that answers on command and a mocked signal
 * for going behind other apps. The function open gives a new recording together with its pending
 * answers and its endings. The stories in the table begin after a first press and are judged by
 * those endings, the gesture and the notice.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createRecording } from './recording';

/**
 * vi.mock is moved above the imports, so what its factory uses has to be hoisted as well. The
 * listener given to onFrontChange takes the place of turn, and a test calls it to send the app
 * back or to the front.
 */
const phone = vi.hoisted(() => ({ turn: (_inFront: boolean) => {} }));
vi.mock('@/platform/background/foreground', () => ({
  onFrontChange(listener: typeof phone.turn) {
    phone.turn = listener;
    return () => {};
  },
}));

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const tapped = 'Hold the mic button to record';
const refused = 'Allow microphone access to send voice notes.';
const broken = "The microphone didn't start. Nothing was recorded. Try again.";

/** A recording whose microphone answers when it is told to. */
function open() {
  const recording = createRecording();
  const answers: { yes(): Promise<void>; no(): Promise<void>; fail(): Promise<void> }[] = [];
  const finished: boolean[] = [];
  recording.through({
    start: () =>
      new Promise((resolve, reject) => {
        const then = (answer: () => void) => async () => {
          answer();
          // Lets the code that awaits the answer run before the story goes on, without moving the
          // fake time.
          await vi.advanceTimersByTimeAsync(0);
        };
        // One entry for each start, so answers[1] belongs to the second press.
        answers.push({
          yes: then(() => resolve(true)),
          no: then(() => resolve(false)),
          fail: then(() => reject(new Error('busy'))),
        });
      }),
    finish: (send) => void finished.push(send),
  });
  const shown = () => [recording.gesture.get(), recording.notice.get()];
  return { recording, answers, finished, shown };
}

type Opened = ReturnType<typeof open>;

it.each<[string, (opened: Opened) => Promise<unknown>, finished: boolean[], shown: ReturnType<Opened['shown']>]>([
  [
    'sends what was held and let go',
    async ({ recording, answers: [first] }) => {
      await first?.yes();
      // 700 ms is just long enough to be sent; the next story stops at 699 and is thrown away as a
      // tap.
      vi.advanceTimersByTime(700);
      recording.lift();
    },
    [true],
    ['idle', null],
  ],
  [
    'throws a tap away',
    async ({ recording, answers: [first] }) => {
      await first?.yes();
      vi.advanceTimersByTime(699);
      recording.lift();
    },
    [false],
    ['idle', tapped],
  ],
  [
    'sends nothing of a microphone that had not come on, and stops it when it does',
    async ({ recording, answers: [first] }) => {
      vi.advanceTimersByTime(900);
      // Let go before the microphone is on, it ends as too short, which gives the first false. The
      // yes after that finds no recording, and the second false stops the microphone.
      recording.lift();
      await first?.yes();
    },
    [false, false],
    ['idle', tapped],
  ],
  [
    'cancels a slide to the left, also one that goes up as well',
    async ({ recording, answers: [first] }) => {
      await first?.yes();
      vi.advanceTimersByTime(900);
      recording.slide(-110, 0);
      // This goes far enough both to cancel and to lock, and the cancel wins. The lift after it
      // adds neither an ending nor a notice.
      recording.slide(-111, -81);
      recording.lift();
    },
    [false],
    ['idle', null],
  ],
  [
    'locks with a slide up, and sends when told to',
    async ({ recording, answers: [first] }) => {
      recording.slide(40, -81);
      // The slide up has locked it, so neither this lift nor the slide to the left ends it, and
      // the offset is back at 0.
      recording.lift();
      recording.slide(-200, 0);
      await first?.yes();
      vi.advanceTimersByTime(900);
      expect([recording.gesture.get(), recording.offset.get()]).toEqual(['locked', { dx: 0, dy: 0 }]);
      recording.send();
      recording.send();
    },
    [true],
    ['idle', null],
  ],
  ['says when it may not listen', async ({ answers: [first] }) => first?.no(), [], ['idle', refused]],
  ['says when the microphone fails', async ({ answers: [first] }) => first?.fail(), [], ['idle', broken]],
  [
    'lets the answer to an earlier press decide nothing about a later one',
    async ({ recording, answers }) => {
      recording.lift();
      recording.press();
      // If this no counted for the second press, that one would end with the notice about access.
      await answers[0]?.no();
      await answers[1]?.yes();
      vi.advanceTimersByTime(900);
    },
    [false],
    ['holding', null],
  ],
])('%s', async (_, story, finished, shown) => {
  const opened = open();
  opened.recording.press();
  await story(opened);
  expect({ finished: opened.finished, shown: opened.shown() }).toEqual({ finished, shown });
});

it('keeps a notice for its time, and the one about access until the next press', async () => {
  const { recording, answers, shown } = open();
  recording.press();
  recording.lift();
  // The time of the first notice may still be running here, and must not take away the one about
  // access that follows.
  vi.advanceTimersByTime(2000);
  recording.press();
  await answers[1]?.no();
  vi.advanceTimersByTime(60_000);
  expect(shown()).toEqual(['idle', refused]);
  recording.press();
  expect(shown()).toEqual(['holding', null]);
  await answers[2]?.fail();
  vi.advanceTimersByTime(3999);
  expect(shown()).toEqual(['idle', broken]);
  vi.advanceTimersByTime(1);
  expect(shown()).toEqual(['idle', null]);
});

it('counts whole seconds from the press, until it ends', async () => {
  const { recording, answers } = open();
  recording.pressLocked();
  vi.advanceTimersByTime(1999);
  // The yes comes at 1999 ms, yet the count began with the press: 1 whole second now, and 3 after
  // 1001 ms more.
  await answers[0]?.yes();
  expect(recording.seconds.get()).toBe(1);
  vi.advanceTimersByTime(1001);
  expect(recording.seconds.get()).toBe(3);
  recording.cancel();
  expect(vi.getTimerCount()).toBe(0);
});

it('counts from the press, without the time behind other apps, where a phone records nothing', async () => {
  const { recording, answers } = open();
  recording.pressLocked();
  await answers[0]?.yes();
  vi.advanceTimersByTime(3_000);
  phone.turn(false);
  vi.advanceTimersByTime(60_000);
  phone.turn(true);
  vi.advanceTimersByTime(2_000);
  // 3 s before and 2 s after make 5; the 60 s between them don't count.
  expect(recording.seconds.get()).toBe(5);
  recording.cancel();
});
