/*
 * Checks on a page that focusing a text input tells an `onTyping` listener once, while a range
 * input, which takes no text, tells it nothing.
 */
import { expect, it, vi } from 'vitest';
import { keyboard } from './keyboard';

it.each([
  ['text', 1],
  ['range', 0],
])('takes the focus in a field for %s for typing %s times', (type, times) => {
  const typing = vi.fn<() => void>();
  const release = keyboard.onTyping(typing);
  const field = Object.assign(document.createElement('input'), { type });
  document.body.append(field);
  field.focus();
  field.remove();
  release();
  expect(typing).toHaveBeenCalledTimes(times);
});
