/*
 * Lets a component fail to load once and then arrive, while the screen around it stays visible.
 * Fake timers skip the pause between the two attempts.
 */
import type {} from '@vitest/browser-playwright';
import { expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { useLoaded } from './useLoaded';

it('leaves the screen alone when it has no network to load from, and tries again', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  const Notice = ({ words }: { words: string }) => <p>{words}</p>;
  // Made outside of Screen, so it stays the same function across renders. The effect in useLoaded
  // depends on it and would start over with each new one.
  const load = vi
    .fn<() => Promise<{ default: typeof Notice }>>()
    .mockRejectedValueOnce(new TypeError('Failed to fetch dynamically imported module'))
    .mockResolvedValue({ default: Notice });
  function Screen() {
    const notice = useLoaded(load, true, { words: 'A new version is here.' });
    return (
      <>
        <p>Your turn.</p>
        {notice}
      </>
    );
  }
  const release = show(<Screen />);
  await expect.element(page.getByText('Your turn.')).toBeVisible();
  await vi.waitFor(() => expect(load).toHaveBeenCalledTimes(1));
  // The whole pause of useLoaded, after which its second attempt succeeds.
  await vi.advanceTimersByTimeAsync(5_000);
  await expect.element(page.getByText('A new version is here.')).toBeVisible();
  release();
  vi.useRealTimers();
});
