/*
 * Drives lazyPart through its three outcomes: a failed load that is repeated while offline, a
 * failed load that is given up while not offline, and a part that is there already. A mocked
 * loader fails on its first call and then succeeds. Suspense shows the waiting, and an error
 * boundary around it shows the giving up.
 */
import { Component, type ReactNode, Suspense } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { network } from '@/platform/device/network';
import { show } from '@/testing/stage';
import { UnloadedScreen } from '../unloadedScreen';
import { lazyPart } from './lazyPart';

/**
 * Turns an UnloadedScreen error into a word that can be looked for. With another error it renders
 * its children again, so such a failure isn't taken for the expected one.
 */
class Caught extends Component<{ children: ReactNode }, { error: unknown }> {
  static getDerivedStateFromError = (error: unknown) => ({ error });
  state = { error: null as unknown };
  render = () => (this.state.error instanceof UnloadedScreen ? <p>Unloaded</p> : this.props.children);
}

const Board = () => <p>Board</p>;
/**
 * Rejects the first call and resolves each later one, so a single retry is enough to get the
 * board.
 */
const failing = () =>
  vi
    .fn<() => Promise<{ default: typeof Board }>>()
    .mockRejectedValueOnce(new TypeError('Failed to fetch dynamically imported module'))
    .mockResolvedValue({ default: Board });

let release = () => {};
afterEach(() => {
  release();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/**
 * Calls lazyPart once outside of rendering: a new lazy component for each render would start
 * loading afresh.
 */
function open(load: ReturnType<typeof failing>) {
  const Part = lazyPart(load);
  release = show(
    <Caught>
      <Suspense fallback={<p>Loading</p>}>
        <Part />
      </Suspense>
    </Caught>,
  );
}

it('goes on loading until there is a network, with the screen around it as it is', async () => {
  // Fake time also runs along with real time, so whatever waits by a timeout doesn't hang.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  vi.spyOn(network, 'isConnected').mockResolvedValue(false);
  const load = failing();
  open(load);
  await vi.waitFor(() => expect(load).toHaveBeenCalledTimes(1));
  await expect.element(page.getByText('Loading')).toBeVisible();
  // Five seconds is the pause in lazyPart between two attempts, so this brings on the second call,
  // which succeeds.
  await vi.advanceTimersByTimeAsync(5_000);
  await expect.element(page.getByText('Board')).toBeVisible();
});

it('says so when a newer build has taken its script away', async () => {
  // React logs errors that a boundary catches, and this keeps the expected one out of the output.
  vi.spyOn(console, 'error').mockReturnValue();
  open(failing());
  await expect.element(page.getByText('Unloaded')).toBeVisible();
});

it('shows at once what was here before, with nothing in its place for a moment', async () => {
  // The loader can only fail here, so a visible board must have come from the second function.
  const Part = lazyPart(
    () => Promise.reject(new Error('It is here.')),
    () => ({ default: Board }),
  );
  // Records each render of the fallback, so even one that is gone before the check would be
  // noticed.
  const waiting = vi.fn<() => null>().mockReturnValue(null);
  const Waiting = () => waiting();
  release = show(
    <Suspense fallback={<Waiting />}>
      <Part />
    </Suspense>,
  );
  await expect.element(page.getByText('Board')).toBeVisible();
  expect(waiting).not.toHaveBeenCalled();
});
