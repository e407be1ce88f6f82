/*
 * Runs the media and search lists in a real browser page against faked answers, and checks what
 * the user gets to see. The cases cover messages deleted for oneself, a second reading that fails,
 * a document that can't be opened and the day named for a long or cleared chat. Each test keeps
 * the function that takes its screen down in a shared variable, and the cleanup after it also
 * restores the console and removes the stored deletions.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { markChatPrefsChanged } from '@/backend/data/chatPrefs';
import { takeFromThread } from '@/conversation/attach/viewerHandoff';
import { storage } from '@/platform/kept/storage';
import { show } from '@/testing/stage';
import { chat, InfoStage, noor } from '../info/info.fake';
import { ChatMedia } from './MediaScreen';
import { ChatSearch } from './SearchScreen';

const HIDDEN = `velmora.hidden.${chat.id}`;

/**
 * Does nothing until a test has shown something, so the cleanup also works for one that fails
 * before that.
 */
let release = () => {};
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
  // Written before the screen is shown, so that its first reading already finds the deletion.
  await storage.write(HIDDEN, JSON.stringify(['deleted']));
  release = show(
    <InfoStage answers={{ messages: () => photos }}>
      <ChatMedia roomId={chat.id} />
    </InfoStage>,
  );
  const photo = page.getByRole('button', { name: /^Photo/ });
  await expect.poll(() => photo.elements().length).toBe(1);
  await photo.click();
  // The viewer must be handed only the kept photo as well; a tile that is missing from the grid
  // doesn't prove that.
  await expect.poll(() => takeFromThread()?.items.map(({ id }) => id)).toEqual(['kept']);
});

it('keeps what was found when the chat cannot be read again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
  const found = {
    id: 'a',
    constellation_id: chat.id,
    kind: 'text',
    body: 'A walk?',
    created_at: '2025-03-07T09:00:00Z',
  };
  // Every call fails except the first, which the next line answers with a message.
  const messages = vi.fn<() => Promise<unknown>>().mockRejectedValue(new TypeError('Failed to fetch'));
  messages.mockResolvedValueOnce([found]);
  release = show(
    <InfoStage answers={{ messages }}>
      <ChatSearch roomId={chat.id} />
    </InfoStage>,
  );
  await page.getByRole('textbox').fill('walk');
  await expect.element(page.getByText('1 result')).toBeVisible();
  markChatPrefsChanged(chat.id);
  // Waits for the second reading to start, and then a little longer so that its failure can reach
  // the screen. Without the pause, the last check could pass on the state from before.
  await vi.waitFor(() => expect(messages.mock.calls.length).toBeGreaterThan(1));
  await new Promise((done) => setTimeout(done, 200));
  await expect.element(page.getByText('1 result')).toBeVisible();
});

it('says why a document did not open', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
  // 2048 bytes are what the row names as "2 KB" further down.
  const file = { file_name: 'Recipe.pdf', file_size: 2048, file_mime: 'application/pdf' };
  const message = { id: 'a', constellation_id: chat.id, kind: 'file', media_path: 'a.pdf', ...file };
  release = show(
    <InfoStage answers={{ messages: () => [{ ...message, created_at: new Date().toISOString() }] }}>
      <ChatMedia roomId={chat.id} />
    </InfoStage>,
  );
  await page.getByRole('tab', { name: 'Docs' }).click();
  await page.getByRole('button', { name: /^Recipe.pdf, 2 KB/ }).click();
  // Either wording will do, since the test is about the reason being shown, not about which one it
  // is.
  await expect.element(page.getByText(/We couldn't|can no longer be opened/)).toBeVisible();
});

it('says from when on a long chat was looked through, but not where it was cleared since', async () => {
  const now = Date.now();
  // Newest first and a second apart, so ages 0 to 998 lie within the last 17 minutes. Only the
  // oldest has a fixed date, which is the day that the screens must name.
  const messages = Array.from({ length: 1000 }, (_message, age) => ({
    id: `${age}`,
    constellation_id: chat.id,
    kind: 'text',
    body: 'A walk?',
    created_at: new Date(age === 999 ? '2024-12-09T12:00:00Z' : now - age * 1000).toISOString(),
  }));
  let clearedBefore: string | null = null;
  // The function reads clearedBefore at each call, so the assignment further down changes the next
  // answer without showing the screens anew.
  const answers = { messages: () => messages, chat_prefs: () => [{ muted: false, cleared_before: clearedBefore }] };
  release = show(
    <InfoStage answers={answers}>
      <ChatSearch roomId={chat.id} />
      <ChatMedia roomId={chat.id} />
    </InfoStage>,
  );
  await expect.element(page.getByText('No photos or videos in this chat since 9 Dec 2024.')).toBeVisible();
  await page.getByRole('textbox').fill('walk');
  await expect.element(page.getByText('1000 results in this chat since 9 Dec 2024')).toBeVisible();
  await page.getByRole('textbox').fill('swim');
  await expect.element(page.getByText('Nothing in this chat since 9 Dec 2024 says "swim".')).toBeVisible();
  // Clears all but about the last minute of messages. The old one goes with them, so the text must
  // end in "yet" instead of naming its day.
  clearedBefore = new Date(now - 60_000).toISOString();
  markChatPrefsChanged(chat.id);
  await expect.element(page.getByText('No photos or videos in this chat yet.')).toBeVisible();
});
