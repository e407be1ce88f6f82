/*
 * Checks what a press or a hold on an attachment does: a video goes to the viewer with its
 * neighbours, a document is fetched and opened once, and an unsent one answers according to its
 * state. The first two tests run the real opening hook over a small chat. The last one feeds the
 * bubble a made-up line and records which callbacks are heard.
 */
import { useState } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { setOwner } from '@/backend/data/owner';
import { addresses } from '@/backend/media/signedAddresses';
import { toMessage } from '@/backend/models/message';
import { files } from '@/platform/files/files';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import type { AttachmentLine } from '../thread/threadRow';
import { AttachmentBubble } from './AttachmentBubble';
import { attachmentMsg } from './attachmentLines';
import { useOpenAttachment } from './useOpenAttachment';
import { takeFromThread } from './viewerHandoff';

standStill();

/**
 * Does nothing at first, so the clean-up can call it even if a test fails before it has shown
 * anything.
 */
let release = () => {};
beforeEach(() => setOwner('ada'));
afterEach(() => {
  release();
  vi.restoreAllMocks();
});

const look = { sentBox: {}, receivedBox: {}, sentColor: 'white' };

/**
 * No row names a sender, so the labels below begin with "Someone". The 5,000 ms of the video are
 * read out as 0:05.
 */
const messages = [
  { id: '1', kind: 'photo', media_path: '1.jpg' },
  { id: '2', kind: 'video', media_path: '2.mp4', media_ms: 5_000 },
  { id: '3', kind: 'file', media_path: 'plan', file_name: 'Plan.pdf', file_size: 9 },
].map(toMessage);

/**
 * A message for which attachmentMsg gives no line is left out of the drawing, but the hook still
 * gets the whole list.
 */
function Chat() {
  const openOf = useOpenAttachment('room', messages, []);
  return messages.map((message) => {
    const line = attachmentMsg(message, null, '14:30', new Map());
    return line && <AttachmentBubble key={message.id} m={line} onOpen={openOf(message)} {...look} />;
  });
}

it('opens a video in the viewer, among all that the chat holds', async () => {
  release = show(<Chat />);
  await page.getByRole('button', { name: 'Someone, 14:30. Video, 0:05' }).click();
  await expect.element(page.getByText('At /viewer')).toBeVisible();
  // The photo and the video are handed over and the document is not, as the arrays must match in
  // length. The video is second of the two, so `start` is 1.
  expect(takeFromThread()).toMatchObject({ roomId: 'room', start: 1, items: [{ id: '1' }, { id: '2' }] });
});

it('opens a document once for two quick presses, and says why it can’t until the next try', async () => {
  // Plants an address for the document under its storage path, good for another minute, so that
  // opening it goes to the local echo path with the wanted status.
  const lies = (status: number) =>
    addresses.get().signed.set('media/plan', { url: `${location.origin}/echo/${status}`, until: Date.now() + 60_000 });
  // Stubbed, so that no other program opens and the calls can be counted.
  const open = vi.spyOn(files, 'openElsewhere').mockResolvedValue(true);
  release = show(<Chat />);
  const document = page.getByRole('button', { name: 'Document, Plan.pdf, 9 B' });
  const notice = page.getByText("We couldn't get this file. Check your connection and try again.");

  lies(500);
  await document.click();
  await expect.element(notice).toBeVisible();
  lies(200);
  // The second try has to do two things: remove the notice left by the first, and open the file
  // once though it was pressed twice.
  await document.dblClick();
  await vi.waitFor(() => expect(open).toHaveBeenCalled());
  await expect.element(notice).not.toBeInTheDocument();
  expect(open).toHaveBeenCalledOnce();
});

// The last column is what a short press and then a hold should call, in that order. A failed line
// gives 'again' for the press and 'held' for the hold; a refused one has nothing to retry, so just
// the hold answers.
it.each<[string, Partial<AttachmentLine>, string[]]>([
  ['is on its way', { pending: 'sending' }, ['held']],
  ['failed', { pending: 'failed' }, ['again', 'held']],
  ['was refused', { pending: 'failed', refused: 'Too large.' }, ['held']],
])('answers a press and a hold while it %s', async (_, state, answers) => {
  const heard: string[] = [];
  function Line() {
    const [m] = useState({ kind: 'video', thumb: null, length: '', meta: '', ...state } as AttachmentLine);
    const acts = { onOpen: () => heard.push('open'), onRetry: () => heard.push('again') };
    return <AttachmentBubble m={m} {...acts} onHold={() => heard.push('held')} {...look} />;
  }
  release = show(<Line />);
  // An unsent line is named without sender or time, and with an empty length that leaves "Video"
  // alone.
  const line = page.getByLabelText('Video');
  await line.click();
  // The 400 ms must outlast HOLD_MS to count as a hold. A hold must not count as a press too, or
  // 'again' would be heard twice.
  await line.click({ delay: 400 });
  expect(heard).toEqual(answers);
});
