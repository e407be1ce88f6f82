import { type ReactNode, useState } from 'react';
import { Pressable, Text } from 'react-native';
import { expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { toMessage } from '@/backend/models/message';
import { CallContext } from '@/calls/CallContext';
import { fakeCalls } from '@/calls/calls.fake';
import type { ThreadState } from '@/rooms/thread/threadState';
import { show } from '@/testing/stage';
import { useChatLines } from './useChatLines';
import { useCheckIns } from './useRoomExtras';

const ROOM = '00000000-0000-4000-8000-000000000001';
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

const showChat = (chat: ReactNode) => show(<CallContext value={fakeCalls()}>{chat}</CallContext>);

it('reads the plans that its cards show once the phone is back online', async () => {
  const onLine = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  const asked: string[] = [];
  const ask = vi.spyOn(globalThis, 'fetch').mockImplementation(async (to) => {
    if (!navigator.onLine) throw new TypeError('fetch failed');
    asked.push(String(to));
    return Response.json([]);
  });
  const card = toMessage({ id: 'card', kind: 'card', constellation_id: ROOM });
  function Chat() {
    const { lines } = useChatLines(ROOM, undefined, { ...served, messages: [card] } as ThreadState, 'ada');
    return <Text>{lines ? `${lines.length} lines` : 'Waiting'}</Text>;
  }
  const release = showChat(<Chat />);
  dispatchEvent(new Event('offline'));
  await expect.element(page.getByText('1 lines')).toBeVisible();
  onLine.mockRestore();
  dispatchEvent(new Event('online'));
  await vi.waitFor(() => expect(asked.some((to) => to.includes('room_plans'))).toBe(true));
  release();
  ask.mockRestore();
});

it('draws its lines while what their cards tell of is still asked for, from the opening on', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] }); // nor after a while
  const asked: string[] = [];
  const ask = vi.spyOn(globalThis, 'fetch').mockImplementation((to) => {
    asked.push(String(to));
    return new Promise(() => {});
  });
  const room = ROOM.replace(/1$/, '2');
  const card = toMessage({ id: 'card', kind: 'card', constellation_id: room });
  function Chat() {
    const [messages, setMessages] = useState<ThreadState['messages']>([]);
    const { lines } = useChatLines(room, undefined, { ...served, messages } as ThreadState, 'ada');
    return <Text onPress={() => setMessages([card])}>{lines ? `${lines.length} lines` : 'Waiting'}</Text>;
  }
  const release = showChat(<Chat />);
  await vi.waitFor(() => expect(asked.some((to) => to.includes('room_plans'))).toBe(true));
  await page.getByText('0 lines').click();
  await expect.element(page.getByText('1 lines')).toBeVisible();
  release();
  ask.mockRestore();
  vi.runOnlyPendingTimers(); // what others have left until later
  vi.useRealTimers();
});

it('has no lines, and waits for none, in a chat whose people the user may not know', async () => {
  function Chat() {
    const { lines } = useChatLines('room', undefined, served as ThreadState, 'ada');
    return <Text>{lines ? `${lines.length} lines` : 'Waiting'}</Text>;
  }
  const release = showChat(<Chat />);
  await expect.element(page.getByText('0 lines')).toBeVisible();
  release();
});

it('says so when an answer to a check-in did not get out', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
  vi.spyOn(globalThis, 'fetch').mockResolvedValue(Response.json({ message: 'no' }, { status: 400 }));
  function Chat() {
    const { answer } = useCheckIns(ROOM, []);
    const [notice, setNotice] = useState<string | null>(null);
    return (
      <Pressable role="button" onPress={() => void answer('flare', 'free_to_talk', 'Yes').then(setNotice)}>
        <Text>{notice ?? 'Answer'}</Text>
      </Pressable>
    );
  }
  const release = show(<Chat />);
  await page.getByText('Answer').click();
  await expect.element(page.getByText("Your answer didn't send. Try again.")).toBeVisible();
  release();
});
