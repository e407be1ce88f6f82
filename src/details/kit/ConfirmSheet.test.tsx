/*
 * Checks that ConfirmSheet runs its work once however fast it is pressed, and lets it be tried
 * again after it failed.
 */
import { expect, it, onTestFinished, vi } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { ConfirmSheet } from './ConfirmSheet';

it.each([true, false])('does what is confirmed once, and again only after a failure (danger: %s)', async (danger) => {
  const failing = Promise.withResolvers<boolean>();
  // The first call waits for `failing`; the ones after it answer true.
  const onConfirm = vi.fn<() => Promise<boolean>>(async () => true).mockReturnValueOnce(failing.promise);
  const asked = { title: 'Block Noor?', body: 'Noor won’t be told.', confirm: 'Block Noor', working: 'Blocking…' };
  onTestFinished(show(<ConfirmSheet {...asked} danger={danger} onConfirm={onConfirm} onCancel={() => {}} />));
  const confirm = page.getByRole('button', { name: 'Block Noor' });
  const working = page.getByRole('button', { name: 'Blocking…' });

  await expect.element(confirm).toBeVisible();
  // Pressed directly on the element, since both clicks must land before React draws the busy
  // state.
  const button = confirm.element() as HTMLElement;
  button.click();
  button.click(); // before anything is drawn again
  await expect.element(working).toBeVisible();
  expect(onConfirm).toHaveBeenCalledTimes(1);

  failing.resolve(false);
  await confirm.click();
  // After a success the button stays busy, as the sheet waits to be taken away.
  await expect.element(working).toBeVisible();
  expect(onConfirm).toHaveBeenCalledTimes(2);
});
