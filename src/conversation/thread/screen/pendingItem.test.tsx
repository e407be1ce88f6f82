import { expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import type { PendingLine } from '../lines/threadLines';
import { ChatContext, type ChatContextValue, type ChatMarks, MarksContext } from './ChatContext';
import { PendingItem } from './PendingItem';

it('tries again what could not be sent, once it is pressed', async () => {
  const onRetry = vi.fn<(localId: string) => void>();
  const chat: Partial<ChatContextValue> = { roomId: 'room', invert: false, onRetry, onDiscard() {} };
  const marks: Partial<ChatMarks> = { fresh: new Set(), arrived: new Set() };
  const row = { kind: 'sent', body: 'Home soon', meta: '10:02', pending: 'failed' };
  const line = { key: 'line', item: { localId: 'one', state: 'failed' }, row, day: null, first: true };
  const release = show(
    <ChatContext value={chat as ChatContextValue}>
      <MarksContext value={marks as ChatMarks}>
        <PendingItem line={line as PendingLine} />
      </MarksContext>
    </ChatContext>,
  );
  await page.getByRole('button', { name: /Tap to try again/ }).click();
  expect(onRetry).toHaveBeenCalledExactlyOnceWith('one');
  release();
});
