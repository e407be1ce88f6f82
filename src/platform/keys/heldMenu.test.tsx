/*
 * Checks that the keyboard's menu keys open a held menu once, while a right click doesn't.
 */
import { Pressable, Text } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { show } from '@/testing/stage';
import { heldMenu } from './heldMenu';

let release = () => {};
// Clears the stage even when an expectation fails midway.
afterEach(() => release());

it.each(['{ContextMenu}', '{Shift>}{F10}{/Shift}'])('opens with %s, and leaves a mouse its own menu', async (keys) => {
  const open = vi.fn<() => void>();
  release = show(
    <Pressable role="img" accessibilityLabel="Photo" {...heldMenu(open)}>
      <Text>Photo</Text>
    </Pressable>,
  );
  const photo = page.getByRole('img', { name: 'Photo' });
  await photo.click({ button: 'right' });
  expect(open).not.toHaveBeenCalled();
  // Key presses go to the focused element, so the photo needs the focus first.
  (photo.element() as HTMLElement).focus();
  await userEvent.keyboard(keys);
  await expect.poll(() => open.mock.calls.length).toBe(1);
});
