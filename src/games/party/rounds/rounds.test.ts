/*
 * Checks `endStage` and `createSideLists` on fake time, without a server or a screen. The first
 * tests run stages against a small server made of timers, with a wrong clock, lost calls and an
 * app that was away. The others feed the side lists with slow, outdated and failing reads. Each
 * test moves the clock itself, so the expected moments follow exactly from the pauses in the code.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createListeners } from '@/listeners';
import { createSideLists } from './sideLists';
import { endStage, QUICK, SLOW } from './stage';

beforeEach(() => {
  // Time starts at 0, so a length such as `hours` also serves as the moment at which a stage ends.
  vi.useFakeTimers({ now: 0 });
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => void vi.useRealTimers());

/** A server that ends each stage of five seconds a second late, and a phone that follows it by a clock of its own. */
function game({ ahead = 0, lost = () => false }: { ahead?: number; lost?: () => boolean }) {
  const fronts = createListeners();
  const stages: number[] = [];
  let measured = 0;
  let release = () => {};
  function begin() {
    // The server's side goes by the true fake time; only the phone's `now` below is shifted.
    const endsAt = Date.now() + 5_000;
    stages.push(Date.now());
    // The last stage's timer has to go first, or it would keep asking beside the new one.
    release();
    const now = () => Date.now() + ahead - measured;
    release = endStage(
      endsAt,
      {
        now,
        // A call takes 80 ms to arrive. It counts only from a second after the end, and only while
        // its own stage is still the latest, so a repeated call can't skip a stage. `lost` comes
        // first, so it is asked about every call.
        next: () =>
          setTimeout(() => !lost() && Date.now() >= endsAt + 1_000 && stages.at(-1) === endsAt - 5_000 && begin(), 80),
        onFront: fronts.add,
      },
      QUICK,
    );
  }
  begin();
  // `release` is wrapped because each stage replaces the variable; handing it over directly would
  // stop only the first.
  return { stages, fronts, release: () => release(), measure: () => (measured = ahead) };
}

it.each([-10_000, 0, 10_000])('goes from stage to stage with a clock that is %s ms ahead until measured', (ahead) => {
  const { stages, measure, release } = game({ ahead });
  vi.advanceTimersByTime(700);
  measure();
  vi.advanceTimersByTime(30_000);
  release();
  const lengths = stages.slice(1).map((at, i) => at - (stages[i] ?? 0));
  expect(lengths.length).toBeGreaterThanOrEqual(4);
  // The server accepts from 6,000 ms on, the phone asks every 1,000 and a call takes 80, so 7,080
  // is the longest.
  for (const length of lengths) expect(length).toBeLessThanOrEqual(7_100);
});

it('ends a stage although calls are lost, and stops when released', () => {
  let calls = 0;
  const { stages, release } = game({ lost: () => ++calls <= 5 });
  // Calls leave at 5,250 ms and then each second. Five are lost, and the sixth arrives at 10,330
  // and begins the second stage.
  vi.advanceTimersByTime(11_500);
  expect(stages).toHaveLength(2);
  release();
  vi.advanceTimersByTime(60_000);
  expect(stages).toHaveLength(2);
});

it('asks at once when the app comes back, and otherwise leaves a long turn alone', () => {
  const fronts = createListeners();
  const next = vi.fn<() => void>();
  const hours = 3 * 3_600_000;
  const release = endStage(hours, { now: Date.now, next, onFront: fronts.add }, SLOW);
  vi.advanceTimersByTime(hours);
  // At the very end `askAfter` still leaves 1,000 ms.
  expect(next).not.toHaveBeenCalled();
  vi.setSystemTime(hours + 20_000); // the timers slept
  fronts.tell();
  expect(next).toHaveBeenCalledTimes(1);
  // Coming back must also replace the old timer, which would otherwise ask again within this time.
  vi.advanceTimersByTime(59_000);
  expect(next).toHaveBeenCalledTimes(1);
  release();
});

const later = <T>(answer: T, ms: number) => new Promise<T>((resolve) => setTimeout(resolve, ms, answer));

it('shows lists that are at most two answers old while the game never pauses', async () => {
  const side = createSideLists(0, 'test');
  let changes = 0;
  let [underWay, most, oldest] = [0, 0, 0];
  async function read() {
    most = Math.max(most, ++underWay);
    // `changes` is taken when the read begins, so the answer is already 400 ms old when it comes.
    const answer = await later(changes, 400);
    underWay--;
    return answer;
  }
  for (changes = 1; changes <= 200; changes++) {
    void side.follow('round', read);
    await vi.advanceTimersByTimeAsync(50);
    oldest = Math.max(oldest, changes - side.shown.get().lists);
  }
  // Long enough for a read under way and the one waiting behind it.
  await vi.advanceTimersByTimeAsync(800);
  expect(side.shown.get().lists).toBeGreaterThanOrEqual(200);
  expect(oldest).toBeLessThanOrEqual(16); // two answers of 400 ms, with a change every 50
  expect(most).toBe(1);
});

it('drops what was read of an earlier round, without waiting for it', async () => {
  const side = createSideLists('', 'test');
  void side.follow('1', () => later('old', 5_000));
  void side.follow('2', () => later('new', 100));
  await vi.advanceTimersByTimeAsync(100);
  expect(side.shown.get()).toEqual({ of: '2', lists: 'new' });
  await vi.advanceTimersByTimeAsync(5_000);
  expect(side.shown.get().lists).toBe('new');
});

it('repeats a failed read more and more slowly, until it works or nobody looks', async () => {
  const side = createSideLists('', 'test');
  const read = vi.fn<() => Promise<string>>().mockRejectedValue(new Error('lost'));
  void side.follow('1', read);
  await vi.advanceTimersByTimeAsync(7_000); // at once, after 2 s and after 5 more
  expect(read).toHaveBeenCalledTimes(3);
  expect(side.shown.get().of).toBeNull();
  read.mockResolvedValue('votes');
  // The third failure is followed by a pause of 15 s, so the fourth read comes just at its end.
  await vi.advanceTimersByTimeAsync(15_000);
  expect(side.shown.get().lists).toBe('votes');
  await vi.advanceTimersByTimeAsync(60_000);
  expect(read).toHaveBeenCalledTimes(4);
  read.mockRejectedValue(new Error('lost'));
  await side.load();
  side.stop();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(read).toHaveBeenCalledTimes(5);
});
