/*
 * Plays pushes into the web platform's notifications and checks what is shown, what is told by
 * touch and which rooms are marked as delivered. Before each test a stubbed `fetch` and a fake
 * push connection are set up, and that connection fills `push`, through which a test sends. Tests
 * of the app in front mount the hook through `arrivals`; the one with a hidden page mounts nothing
 * and leans on the background task that importing `deliveryTask` registers. Notifications,
 * recorded rooms and vibration calls would outlive a test, so they are cleared after each one.
 */
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { answerPermission } from '@/platform/device/browserUnderTest.fake';
import { notifications } from '@/platform/background/notifications';
import type { AppNotification } from '@/platform/background/notifications.types';
import { connectPushes } from '@/platform/background/notifications.web';
import { vibration } from '@/platform/sound/vibration';
import { useArrivalHaptics } from './arrivals';
import './deliveryTask';
import { markOpen } from './openRooms';
import { setSoundsOn } from './sounds';

const buzz = vi.spyOn(vibration, 'start');
/** The rooms that were marked as delivered. */
const delivered: unknown[] = [];
let push: (data: AppNotification['data']) => void;
let release: () => void;

beforeEach(async () => {
  await answerPermission('notifications', 'granted');
  // Taken before the stub goes in, so that other requests reach the earlier `fetch`. Read from the
  // global inside the stub, it would be the stub itself, calling itself without end.
  const { fetch } = globalThis;
  vi.stubGlobal('fetch', async (...[to, init]: Parameters<typeof fetch>) => {
    if (!String(to).endsWith('/mark_room_delivered')) return fetch(to, init);
    delivered.push(JSON.parse(String(init?.body)).p_room);
    return new Response(null, { status: 204 });
  });
  release = connectPushes(async (_, receive) => {
    // The id takes the count before it grows and `at` the count after, so the first push is
    // `push-0` at 1. Each test starts again from 0.
    let count = 0;
    push = (data) => receive({ id: `push-${count++}`, at: count, title: 'pushed', body: 'pushed', data });
    return () => {};
  });
  await notifications.pushToken();
});
afterEach(async () => {
  release();
  await clear();
  buzz.mockClear();
  delivered.length = 0;
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const shown = async () => (await notifications.shown()).map(({ title, body }) => `${title}: ${body}`);
async function clear() {
  for (const { id } of await notifications.shown()) await notifications.dismiss(id);
}

function arrivals(me: string) {
  const Provider = ({ busy }: { busy: boolean }) => {
    useArrivalHaptics(me, busy);
    return null;
  };
  const root = createRoot(document.createElement('div'));
  // Draws synchronously, effects included, so the hook is already listening when `arrivals`
  // returns.
  const draw = (busy: boolean) => flushSync(() => root.render(<Provider busy={busy} />));
  draw(false);
  return { draw, close: () => root.unmount() };
}

const chat = { kind: 'message', style: '1', roomId: 'home', sender: 'ada', who: 'Ada', chat: 'Home', line: 'Hello' };
const checkIn = {
  kind: 'flare',
  style: '2',
  roomId: 'home',
  sender: 'ada',
  head: 'Home safe?',
  line: 'Ada',
  answers: '',
};

it('shows in front what the phone would draw in the background, once and without buttons', async () => {
  const { draw, close } = arrivals('noor');
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  push(chat);
  push(checkIn);
  push({ kind: 'invite', roomId: 'home' });
  push({ ...chat, sender: 'noor' });
  // Four pushes leave three notifications, for the message sent by the signed-in user is dropped.
  // The invite has no style and keeps the title and body it came with.
  expect(await shown()).toEqual(['Ada · Home: Hello', 'Home safe?: Ada', 'pushed: pushed']);
  const [, posted] = await notifications.shown();
  expect(posted?.data).toEqual({ kind: 'flare', style: 'local', roomId: 'home', sender: 'ada' });
  expect(buzz).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1_500);
  vi.useRealTimers();
  await vi.waitFor(() => expect(delivered).toEqual(['home']));

  await clear();
  draw(true); // a call begins
  push(checkIn);
  expect(await shown()).toEqual(['Home safe?: Ada']);
  expect(buzz).not.toHaveBeenCalled();
  await clear();
  close();
  push(chat);
  expect(await shown()).toEqual([]);
});

it('takes away what was read on another phone, or deleted', async () => {
  const [home, work] = [crypto.randomUUID(), crypto.randomUUID()];
  const { close } = arrivals('noor');
  const [kept, deleted] = [crypto.randomUUID(), crypto.randomUUID()];
  // `kept` is a message id in both rooms: clearing the whole of `work` must leave the one in
  // `home` alone.
  for (const [roomId, messageId] of [
    [home, kept],
    [home, deleted],
    [work, kept],
  ])
    push({ ...chat, roomId, messageId, line: messageId });
  push({ kind: 'chat-clear', roomId: home, messageId: deleted });
  push({ kind: 'chat-clear', roomId: work });
  await expect.poll(shown).toEqual([`Ada · Home: ${kept}`]);
  close();
});

it('lets the phone tell by touch what arrives in the room on screen', async () => {
  const { close } = arrivals('noor');
  const leave = markOpen('home');
  push(chat);
  push(checkIn);
  push({ ...chat, kind: 'reaction' });
  setSoundsOn(false);
  push(chat);
  setSoundsOn(true);
  expect(buzz.mock.calls).toEqual([[18], [40]]);
  expect(await shown()).toEqual([]);
  leave();
  close();
});

it('shows pushes and marks their room as delivered while the page is hidden', async () => {
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
  push(chat);
  // No hook is mounted here, so the push shows its own title and body instead of the chat's name
  // and line.
  expect(await shown()).toEqual(['pushed: pushed']);
  await vi.waitFor(() => expect(delivered).toEqual(['home']));
  hidden.mockRestore();
});
