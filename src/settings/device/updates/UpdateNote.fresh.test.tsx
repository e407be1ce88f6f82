/*
 * Checks the "Restart now" button from press to failure, with calls and the update service faked.
 * The restart stays open until the test rejects it, which leaves room for a second press in
 * between.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { CallContext } from '@/calls/CallContext';
import { fakeCalls } from '@/calls/calls.fake';
import type { fakeUpdates } from '@/platform/background/updates.fake';
import { show } from '@/testing/stage';
import { UpdateNote } from './UpdateNote';

/**
 * Created before the mock's factory runs and filled by it, so the test and the app's modules hold
 * the same object.
 */
const fake = vi.hoisted(() => ({}) as ReturnType<typeof fakeUpdates>);
vi.mock('@/platform/background/updates', async () => {
  const { fakeUpdates } = await import('@/platform/background/updates.fake');
  return { updates: Object.assign(fake, fakeUpdates()).module };
});

let release = () => {};
afterEach(() => {
  release();
  vi.restoreAllMocks();
});

it('restarts once, however often it is pressed, and says so when that fails', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  // Replaced by the promise's `reject` once the restart begins.
  let fail = (_error: Error) => {};
  fake.service.restart = () => new Promise((_, reject) => (fail = reject));
  release = show(
    <CallContext value={fakeCalls()}>
      <UpdateNote />
    </CallContext>,
  );
  await fake.module.fetch();
  const restart = page.getByRole('button', { name: 'Restart now' });
  await restart.click();
  await restart.click();
  // Two presses give one `restart`, because `restartApp` hands the running promise to the second.
  expect(fake.calls).toEqual(['fetch', 'restart']);
  fail(new Error('no space'));
  await expect.element(page.getByText("It didn't restart. Close the app and open it again.")).toBeVisible();
});
