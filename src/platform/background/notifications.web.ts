import { createListeners } from '@/listeners';
import { pushStream, type PushSource } from '../browser/pushStream';
import type { AppNotification, Notifications, Presentation } from './notifications.types';
import { uuid } from '../kept/random.web';
import { deliver } from './tasks.web';

const addressKey = 'velmora.browserPushToken';

let source = pushStream;
let connection: Promise<{ address: string; close(): void } | null> | null = null;
let decide: ((notification: AppNotification) => Presentation) | null = null;
let backgroundTask: string | null = null;
let latestTap: AppNotification | null = null;

const arrivals = createListeners<[notification: AppNotification]>();
const taps = createListeners<[notification: AppNotification]>();
const open = new Map<string, { notification: AppNotification; close(): void }>();

/** Lets pushes come from elsewhere until released, as in tests. */
export function connectPushes(other: PushSource): () => void {
  const hearFrom = (next: PushSource) => {
    source = next;
    void disconnect();
  };
  hearFrom(other);
  return () => hearFrom(pushStream);
}

/** Listens under the page's last push address, so that pushes sent since then still arrive. */
async function connect() {
  const address = localStorage.getItem(addressKey) ?? uuid();
  const close = await source(address, receive);
  if (close) localStorage.setItem(addressKey, address);
  return close && { address, close };
}

async function disconnect() {
  const ended = connection;
  connection = null;
  (await ended?.catch(() => null))?.close();
}

/** While the page is in front, a push shows nothing by itself, as on a phone: the app only hears of it. */
function receive(push: AppNotification) {
  if (!push.title && !push.body) void notifications.dismiss(push.id); // a call was cancelled
  if (document.hidden) show(push, true);
  else arrivals.tell(push);
  if (document.hidden && backgroundTask) void deliver(backgroundTask, { ok: true, data: { data: push.data } });
}

/** Shows a notification that the app itself has posted. */
function arrive(notification: AppNotification) {
  if (document.hidden) return show(notification, true);
  arrivals.tell(notification);
  const { banner, list, sound } = decide?.(notification) ?? { banner: false, list: false, sound: false };
  if (banner || list) show(notification, sound);
}

/** The browser's notifications are banner and list in one. Without the user's permission it shows none. */
function show(notification: AppNotification, sound: boolean) {
  const { id, title, body } = notification;
  if ((!title && !body) || globalThis.Notification?.permission !== 'granted') return;
  let shown: Notification;
  try {
    const options = { body: body ?? undefined, tag: id, renotify: sound, silent: !sound };
    shown = new Notification(title ?? 'Velmora', options);
  } catch {
    return; // the browsers of phones don't let a page show any
  }
  open.set(id, { notification, close: () => shown.close() });
  shown.addEventListener('close', () => {
    if (open.get(id)?.notification === notification) open.delete(id); // a newer one may have taken its place
  });
  shown.addEventListener('click', () => {
    window.focus();
    shown.close();
    latestTap = notification;
    taps.tell(notification);
  });
}

export const notifications: Notifications = {
  async pushToken() {
    const mine = (connection ??= connect());
    try {
      return (await mine)?.address ?? null;
    } catch (error) {
      if (connection === mine) connection = null; // the next call tries again
      throw error;
    }
  },
  // A page keeps its address until it gives it up.
  onPushToken: () => () => {},
  async unregister() {
    await disconnect();
    localStorage.removeItem(addressKey);
  },

  // The browser has one channel for a page, and the user sets it there.
  setChannel: async () => {},

  present(next) {
    decide = next;
    return () => {
      if (decide === next) decide = null;
    };
  },
  onArrival: arrivals.add,
  onTap: taps.add,
  lastTap: async () => latestTap,

  post: async ({ id = uuid(), title, body, data }) => arrive({ id, at: Date.now(), title, body, data }),
  shown: async () => [...open.values()].map(({ notification }) => notification),
  async dismiss(id) {
    open.get(id)?.close();
    open.delete(id);
  },

  runInBackground: async (task) => void (backgroundTask = task),
};
