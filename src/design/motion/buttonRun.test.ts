import { beforeEach, expect, it, vi } from 'vitest';
import { createButtonRun } from './buttonRun';

beforeEach(() => {
  vi.useFakeTimers();
  return () => vi.useRealTimers();
});

it.each([
  ['answers nothing', () => {}, 'done', 1400],
  ['answers false', () => false, 'failed', 320],
  ['throws', () => Promise.reject(new Error('offline')), 'failed', 320],
])('shows how an action went that %s, and settles', async (_, action, shown, hold) => {
  const { state, run, start } = createButtonRun();
  start();
  await run(action);
  expect(state.get()).toBe(shown);
  vi.advanceTimersByTime(hold - 1);
  expect(state.get()).toBe(shown);
  vi.advanceTimersByTime(1);
  expect(state.get()).toBe('idle');
});

it('takes no second press while it is busy, and one as soon as it is done', async () => {
  const { state, run, start } = createButtonRun();
  start();
  const action = vi.fn<() => Promise<void>>(async () => {});
  await Promise.all([run(action), run(action)]);
  expect(action).toHaveBeenCalledTimes(1);
  void run(() => new Promise(() => {}));
  vi.advanceTimersByTime(5000); // the first run settles no more
  expect(state.get()).toBe('busy');
});

it('leaves a button alone that is gone when its action answers', async () => {
  const { state, run, start } = createButtonRun();
  const leave = start();
  let answer = () => {};
  const running = run(() => new Promise<void>((resolve) => (answer = resolve)));
  leave();
  const tell = vi.fn<() => void>();
  state.subscribe(tell);
  answer();
  await running;
  expect(vi.getTimerCount()).toBe(0);
  expect(tell).not.toHaveBeenCalled();
});
