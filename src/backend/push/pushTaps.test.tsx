/*
 * Runs usePushTaps in a real React root against the web notifications: a message goes in through
 * the captured receiver, and the Notification made for it gets a click. The hook remembers handled
 * taps for the whole module, by id and time, so they outlive a component. Each tap here therefore
 * needs its own time, as the id stays the same.
 */
import { createRoot } from 'react-dom/client';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { PushTap } from '@/backend/models/push';
import { answerPermission } from '@/platform/device/browserUnderTest.fake';
import { notifications } from '@/platform/background/notifications';
import type { AppNotification } from '@/platform/background/notifications.types';
import { connectPushes } from '@/platform/background/notifications.web';
import { usePushTaps } from './pushTaps';

const shown: Notification[] = [];
let push: (message: AppNotification) => void;
let release: () => void;

beforeEach(async () => {
  await answerPermission('notifications', 'granted');
  // Keeps each Notification that is made, so that a tap can click the newest one.
  const kept = class extends Notification {
    constructor(title: string, options?: NotificationOptions) {
      super(title, options);
      shown.push(this);
    }
  };
  vi.stubGlobal('Notification', kept);
  const stopPushes = connectPushes(async (_, receive) => {
    push = receive;
    return () => {};
  });
  const undecide = notifications.present(() => ({ banner: true, list: true, sound: true }));
  await notifications.pushToken();
  release = () => {
    stopPushes();
    undecide();
  };
});
afterEach(async () => {
  release();
  vi.unstubAllGlobals();
  for (const { id } of await notifications.shown()) await notifications.dismiss(id);
});

/** Pushes a message of the room while the page is away, and taps what it shows. */
function tap(at: number, data: Record<string, unknown> = { kind: 'message', roomId: 'r1' }) {
  const away = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
  push({ id: 'room-r1', at, title: 'Ada', body: 'hello', data });
  away.mockRestore();
  shown.at(-1)?.dispatchEvent(new Event('click'));
}

/** Draws a component that opens what is tapped. */
function open(onTap: (tap: PushTap) => void) {
  const Taps = ({ listener }: { listener: typeof onTap }) => {
    usePushTaps(listener);
    return null;
  };
  const root = createRoot(document.createElement('div'));
  const draw = (listener: typeof onTap) => root.render(<Taps listener={listener} />);
  draw(onTap);
  return { draw, close: () => root.unmount() };
}

/**
 * That a listener is not called can't be waited for, so this gives the hook's asynchronous look at
 * the last tap time to finish.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve, 50));

it('opens each tapped notification once, also when the component comes back or its listener changes', async () => {
  tap(1); // opened the app
  const onTap = vi.fn<(tap: PushTap) => void>();
  const first = open(onTap);
  await vi.waitFor(() => expect(onTap).toHaveBeenCalledExactlyOnceWith({ kind: 'message', roomId: 'r1' }));

  tap(2); // the same room's next message has the same id
  // A reaction has nothing to open: it counts as handled, but the listener is not called, so the
  // count below is 2 and not 3.
  tap(3, { kind: 'reaction', roomId: 'r1' });
  expect(onTap).toHaveBeenCalledTimes(2);
  const other = vi.fn<(tap: PushTap) => void>();
  // A new listener runs the effect again, which asks for the last tap once more; what is already
  // handled must not reach the new listener.
  first.draw(other);
  await settle();
  first.close();
  // Nobody listens now, so this tap has to wait for the next component, which finds it as the last
  // tap.
  tap(4);
  await settle();
  expect(other).not.toHaveBeenCalled();
  const second = open(other);
  await vi.waitFor(() => expect(other).toHaveBeenCalledOnce());
  second.close();
  // The last tap is still the fourth, but its name is in the handled set by now.
  const third = open(other);
  await settle();
  third.close();
  expect(other).toHaveBeenCalledOnce();
  expect(onTap).toHaveBeenCalledTimes(2);
});
