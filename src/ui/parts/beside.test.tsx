import type {} from '@vitest/browser-playwright';
import { expect, it, vi } from 'vitest';
import { show } from '@/testing/stage';
import { Beside } from './Beside';

it('leaves a window open under the second of the two quick presses that opened it', async () => {
  const close = vi.fn<() => void>();
  const release = show(<Beside onPress={close} />);
  const ground = () => document.querySelector<HTMLElement>('[aria-hidden="true"]');
  await vi.waitFor(() => expect(ground()).not.toBeNull());
  ground()?.click();
  expect(close).not.toHaveBeenCalled();
  await vi.waitFor(() => {
    ground()?.click();
    expect(close).toHaveBeenCalled();
  });
  release();
});
