/*
 * Checks on fake timers what counts as having opened the app: a link or a tapped notification that
 * is known in time. Each row stubs both sources, and the clock then moves by the 250 ms that the
 * function waits at most.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { links } from '@/platform/device/links';
import { notifications } from '@/platform/background/notifications';
import type { AppNotification } from '@/platform/background/notifications.types';
import { openedBySomething } from './openedBySomething';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const TAP: AppNotification = { id: 'one', at: 1, title: null, body: null, data: {} };
const in200ms = <T>(value: T) => new Promise<T>((done) => void setTimeout(() => done(value), 200));
const never = new Promise<never>(() => {});
/**
 * A function, so the rejection arises only when asked for, where it is caught, and not while the
 * module loads.
 */
const failing = () => Promise.reject(new Error('no answer'));

// In the last row the link is there at once, but both sources are awaited together, so the silent
// one makes the whole answer no.
it.each<[string, boolean, () => Promise<string | null>, () => Promise<AppNotification | null>]>([
  ['nothing', false, async () => null, async () => null],
  ['a link', true, () => in200ms('https://velmora.test/j/ABC234'), failing],
  ['a notification', true, failing, () => in200ms(TAP)],
  ['the tools of a development build', false, async () => 'velmora://expo-development-client/?url=x', async () => null],
  ['a link, while the notification takes too long', false, async () => 'velmora://thread/1', () => never],
])('opened by %s: %s', async (_by, isOpened, opening, lastTap) => {
  vi.spyOn(links, 'opening').mockImplementation(opening);
  vi.spyOn(notifications, 'lastTap').mockImplementation(lastTap);
  // Not awaited yet, because the fake clock stands still until the next line moves it.
  const answer = openedBySomething();
  await vi.advanceTimersByTimeAsync(250);
  expect(await answer).toBe(isOpened);
});
