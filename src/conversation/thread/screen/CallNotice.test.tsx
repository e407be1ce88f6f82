/*
 * Mounts the notice twice over the same store and checks that its text reaches the screen reader a
 * single time, though the button is visible at both openings.
 */
import { expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { CallContext, type CallNotice as Notice } from '@/calls/CallContext';
import { fakeCalls } from '@/calls/calls.fake';
import { screenReader } from '@/platform/keys/screenReader';
import { createStore } from '@/store';
import { show } from '@/testing/stage';
import { CallNotice } from './CallNotice';

it('is read out once, however often the chat is opened', async () => {
  const said = vi.spyOn(screenReader, 'announce');
  const text = 'You blocked Noor. Unblock them to call.';
  const notice = createStore<Notice | null>({ id: 'room', text });
  for (let opened = 0; opened < 2; opened++) {
    const release = show(
      <CallContext value={fakeCalls({ notice })}>
        <CallNotice roomId="room" />
      </CallContext>,
    );
    await expect.element(page.getByRole('button', { name: text })).toBeVisible();
    release();
  }
  // The second mount finds the same object already remembered outside the component. A fresh
  // object with equal text would have been announced again, so the store is made before the loop.
  expect(said.mock.calls).toEqual([[text]]);
  said.mockRestore();
});
