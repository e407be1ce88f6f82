import { expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { ConfirmSheet } from './ConfirmSheet';

it.each([true, false])('does what is confirmed once, and again only after a failure (danger: %s)', async (danger) => {
  const answers = [Promise.withResolvers<boolean>(), Promise.withResolvers<boolean>()];
  const onConfirm = vi.fn(() => answers[onConfirm.mock.calls.length - 1]!.promise);
  const asked = { title: 'Block Noor?', body: 'Noor won’t be told.', confirm: 'Block Noor', working: 'Blocking…' };
  const close = show(<ConfirmSheet {...asked} danger={danger} onConfirm={onConfirm} onCancel={vi.fn()} />);
  const confirm = page.getByRole('button', { name: 'Block Noor' });
  const pressTwice = async () => {
    await expect.element(confirm).toBeEnabled();
    const button = confirm.element() as HTMLElement;
    button.click();
    button.click();
  };

  await pressTwice();
  expect(onConfirm).toHaveBeenCalledTimes(1);
  answers[0]!.resolve(false);
  await pressTwice();
  expect(onConfirm).toHaveBeenCalledTimes(2);
  answers[1]!.resolve(true);
  await expect.element(page.getByRole('button', { name: 'Blocking…' })).toBeVisible();
  close();
});
