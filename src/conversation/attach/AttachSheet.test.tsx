/*
 * Checks in a real browser that the attach sheet acts on one press only, even when two come at
 * once, and that what was picked still reaches the chat while the sheet goes away. The camera is
 * replaced by a stub that returns one video.
 */
import { useState } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { Text } from 'react-native';
import { picker } from '@/platform/pictures/picker';
import { show } from '@/testing/stage';
import { AttachSheet } from './AttachSheet';

afterEach(() => vi.restoreAllMocks());

it('leaves with the first press, which picks once and hands its photo to the chat', async () => {
  const item = { kind: 'video' as const, uri: 'file:a.mp4' };
  const camera = vi.spyOn(picker, 'fromCamera').mockResolvedValue({ status: 'picked', items: [item] });
  function Chat() {
    const [isOpen, setOpen] = useState(true);
    const [sent, setSent] = useState(0);
    const chat = { roomId: 'a', onItems: (items: unknown[]) => setSent(sent + items.length), onNotice() {} };
    return (
      <>
        <Text>{sent} sent</Text>
        {isOpen && <AttachSheet {...chat} onClose={() => setOpen(false)} />}
      </>
    );
  }
  const release = show(<Chat />);
  // This row has no onPress, so it is there but disabled.
  await expect.element(page.getByRole('button', { name: 'Share your status' })).toBeDisabled();
  // The row offers two buttons for one action: the chip, named by the title, and the row itself,
  // named by title and detail. `exact` keeps the shorter name from matching both.
  const record = ['Record a video', 'Record a video. Up to 7 minutes'].map(
    (name) => page.getByRole('button', { name, exact: true }).element() as HTMLElement,
  );
  record.forEach((button) => button.click()); // before anything is drawn again
  await expect.element(page.getByText('1 sent')).toBeVisible();
  await expect.element(page.getByText('Attach')).not.toBeInTheDocument();
  // Both presses would add to the same `sent`, so the count on screen can't tell one pick from
  // two; the recorded calls can. Seven minutes are 420 seconds.
  expect(camera.mock.calls).toEqual([[{ kind: 'video', maxSeconds: 420 }]]);
  release();
});
