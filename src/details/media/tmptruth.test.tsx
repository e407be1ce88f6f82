/*
 * Mounts a chat's media in a real browser, with two photo messages as the backend's answer, and
 * counts the photo buttons that appear.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { storage } from '@/platform/storage';
import { show } from '@/testing/stage';
import { chat, InfoStage, noor } from '../info/info.fake';
import { ChatMedia } from './MediaScreen';

const HIDDEN = `velmora.hidden.${chat.id}`;

/**
 * Starts as a function that does nothing, so the cleanup can call it even when a test fails before
 * anything is mounted.
 */
let release = () => {};
// Takes the stage down first, then restores the mocks and removes the storage key, so that no
// state reaches the next test.
afterEach(async () => {
  release();
  vi.restoreAllMocks();
  await storage.remove(HIDDEN);
});

it('leaves out of a chat what the user has deleted there for themselves', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {}); // the files aren't there
  const photos = ['kept', 'deleted'].map((id) => ({
    id,
    constellation_id: chat.id,
    sender_member_id: noor.memberId,
    kind: 'photo',
    media_path: `${id}.jpg`,
    created_at: new Date().toISOString(),
  }));
  release = show(
    <InfoStage answers={{ messages: () => photos }}>
      <ChatMedia roomId={chat.id} />
    </InfoStage>,
  );
  // Polled, because the buttons only appear after the messages have been read.
  await expect.poll(() => page.getByRole('button', { name: /^Photo/ }).elements().length).toBe(1);
});
