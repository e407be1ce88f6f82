/*
 * Opens the page's dialogs in a real browser and answers them by mouse and keyboard. A test keeps
 * the promise, acts on the open dialog and only then awaits the answer. Other checks cover what
 * screen readers are told, a sheet underneath and the colours.
 */
import { createRoot } from 'react-dom/client';
import { Modal, Text } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { dialogs } from './dialogs';

const question = { title: 'Sign out?', message: 'What you wrote stays.', action: 'Sign out', destructive: true };

// The scheme is set on the page itself and would otherwise outlast the test.
afterEach(() => {
  document.documentElement.style.colorScheme = '';
});

// Enter alone says no because the cancel button comes first and has the focus; one Tab leads on to
// the action.
it.each<[string, () => Promise<void>, boolean]>([
  ['the action', () => page.getByRole('button', { name: 'Sign out' }).click(), true],
  ['the other button', () => page.getByRole('button', { name: 'Cancel' }).click(), false],
  ['Escape', () => userEvent.keyboard('{Escape}'), false],
  ['Enter alone', () => userEvent.keyboard('{Enter}'), false],
  ['the keyboard', () => userEvent.keyboard('{Tab}{Enter}'), true],
])('is answered by %s', async (_, act, expected) => {
  const answer = dialogs.confirm(question);
  // The name comes from the dialog's heading and the description from its message, through the
  // ARIA attributes.
  await expect
    .element(page.getByRole('alertdialog', { name: 'Sign out?' }))
    .toHaveAccessibleDescription(question.message);
  await act();
  expect(await answer).toBe(expected);
  expect(document.querySelector('dialog')).toBeNull();
});

it('works over an open sheet of the app, which an Escape leaves open', async () => {
  const close = vi.fn<() => void>();
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  root.render(
    <Modal onRequestClose={close}>
      <Text>A sheet</Text>
    </Modal>,
  );
  await expect.element(page.getByText('A sheet')).toBeVisible();
  const first = dialogs.confirm(question);
  await userEvent.keyboard('{Escape}');
  expect(await first).toBe(false);
  // The sheet hears Escape when the key is let go, so the dialog has to keep that event from it.
  expect(close).not.toHaveBeenCalled();
  const second = dialogs.confirm(question);
  await page.getByRole('button', { name: 'Sign out' }).click();
  expect(await second).toBe(true);
  root.unmount();
});

it('follows the page into the dark', async () => {
  const grounds = [];
  for (const scheme of ['light', 'dark']) {
    document.documentElement.style.colorScheme = scheme;
    const answer = dialogs.tell({ title: 'Hello' });
    // Read while the dialog is open, as closing removes it. The dark ground #2a1f29 is 42, 31, 41
    // in decimal.
    grounds.push(getComputedStyle(document.querySelector('dialog') as Element).backgroundColor);
    await page.getByRole('button', { name: 'OK' }).click();
    await answer;
  }
  expect(grounds).toEqual(['rgb(255, 255, 255)', 'rgb(42, 31, 41)']);
});
