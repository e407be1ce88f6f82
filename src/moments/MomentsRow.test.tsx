/*
 * Renders the row in a browser with faked answers and checks what it shows when reads finish out
 * of order, when a minute passes and when the rooms can't be read. Each test keeps what `show`
 * returns in `release`, which the hook below calls once the test is over.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { moment, MomentsStage } from './moments.fake';
import { MomentsRow } from './MomentsRow';
import { outboxWith } from './outbox/outbox.fake';

/**
 * Does nothing at first, so the hook can call it even if a test fails before it shows anything.
 */
let release = () => {};
afterEach(() => {
  vi.useRealTimers();
  release();
});

it('keeps a moment just posted when an older answer comes after the one that has it', async () => {
  const outbox = outboxWith();
  const reads: ((rows: unknown) => void)[] = [];
  release = show(
    <MomentsStage outbox={outbox} answers={{ sparks: () => new Promise((answer) => reads.push(answer)) }}>
      <MomentsRow />
    </MomentsStage>,
  );
  await expect.poll(() => reads.length).toBe(1);
  // Starts a second read while the first is still open; the answers are then given in reverse
  // order.
  outbox.posted.set(1);
  await expect.poll(() => reads.length).toBe(2);
  reads[1]?.([moment({ by: 0, hoursAgo: 0 })]);
  const own = page.getByRole('button', { name: 'See your moments' });
  await expect.element(own).toBeVisible();
  reads[0]?.([]);
  // Gives a wrong redraw time to happen; checked at once, the button would still be there from
  // before.
  await new Promise((go) => setTimeout(go, 100));
  await expect.element(own).toBeVisible();
});

it('shows within a minute what somebody posts while the user looks', async () => {
  // Only intervals are faked, since polling for the result still needs real timeouts.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  const answers = [[], [moment({ by: 1, hoursAgo: 0 })]];
  release = show(
    <MomentsStage answers={{ sparks: () => answers.shift() ?? [] }}>
      <MomentsRow />
    </MomentsStage>,
  );
  await expect.poll(() => answers.length).toBe(1);
  vi.advanceTimersByTime(60_000);
  await expect.element(page.getByRole('button', { name: /, new moment$/ })).toBeVisible();
});

it('says that moments did not load while the rooms, which tell whose they are, could not be read', async () => {
  const report = vi.spyOn(console, 'error').mockImplementation(() => {});
  release = show(
    <MomentsStage rooms={[]} lists="failed" moments={[{ by: 0, hoursAgo: 1 }]}>
      <MomentsRow />
    </MomentsStage>,
  );
  await expect.element(page.getByText("We couldn't load moments. Try again.")).toBeVisible();
  report.mockRestore();
});
