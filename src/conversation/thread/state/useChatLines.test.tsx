import { Text } from 'react-native';
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import type { ThreadState } from '@/rooms/thread/threadState';
import { show } from '@/testing/stage';
import { useChatLines } from './useChatLines';

it('has no lines, and waits for none, in a chat whose people the user may not know', async () => {
  const served: Partial<ThreadState> = {
    messages: [],
    outbox: [],
    people: [],
    receipts: [],
    loading: false,
    error: null,
    served: true,
    hasOlder: false,
    online: true,
  };
  function Chat() {
    const { lines } = useChatLines('room', undefined, served as ThreadState, 'ada');
    return <Text>{lines ? `${lines.length} lines` : 'Waiting'}</Text>;
  }
  const release = show(<Chat />);
  await expect.element(page.getByText('0 lines')).toBeVisible();
  release();
});
