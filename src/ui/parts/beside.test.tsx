/*
 * Mounts an OverScreen holding a Beside and one answer button, then presses both before and after
 * a wait. Timers are faked, so the early presses surely fall at time zero and the late one 300 ms
 * on. The early ones must reach neither handler, the late one must reach the answer.
 */
import type {} from '@vitest/browser-playwright';
import { Pressable, Text } from 'react-native';
import { expect, it, onTestFinished, vi } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { Beside } from './Beside';
import { OverScreen } from './OverScreen';

it('takes the second of two quick presses neither for an answer to a question nor for a press beside it', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const [close, block] = [vi.fn<() => void>(), vi.fn<() => void>()];
  const release = show(
    <OverScreen fades={false} onClose={close}>
      <Beside onPress={close} />
      <Pressable role="button" onPress={block}>
        <Text>Block Noor</Text>
      </Pressable>
    </OverScreen>,
  );
  onTestFinished(() => {
    release();
    vi.useRealTimers();
  });
  const answer = page.getByRole('button', { name: 'Block Noor' });
  await expect.poll(() => answer.elements()).toHaveLength(1);
  const { x, y } = answer.element().getBoundingClientRect();
  // Clicks whatever lies topmost at that point, as a finger would, so a cover over the button
  // takes the press.
  const press = () => (document.elementFromPoint(x + 5, y + 5) as HTMLElement | null)?.click();
  press();
  // This click goes straight to the hidden element within the dialog, so no cover above could
  // catch it.
  document.querySelector<HTMLElement>('[aria-modal] [aria-hidden="true"]')?.click();
  expect([close, block].flatMap(({ mock }) => mock.calls)).toEqual([]);
  vi.advanceTimersByTime(300);
  await answer.click();
  expect(block).toHaveBeenCalledOnce();
});
