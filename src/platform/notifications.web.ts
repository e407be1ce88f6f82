import type { AppNotification, Notifications, Presentation } from './notifications.types';
import { deliver } from './tasks.web';

/**
 * Where a page's pushes come from. A page has no push service behind it, so whoever can reach the backend connects one:
 * it hands over every push for that address until released.
 */
export type PushSource = (address: string, receive: (push: Omit<AppNotification, 'id'>) => void) => () => void;

const addressKey = 'velmora.browserPushToken';

let source: PushSource | null = null;
let disconnect: (() => void) | null = null;
let decide: ((notification: AppNotification) => Presentation) | null = null;
let backgroundTask: string | null = null;
let latestTap: AppNotification | null = null;

const arrivals = new Set<(notification: AppNotification) => void>();
const taps = new Set<(notification: AppNotification) => void>();
const open = new Map<string, { notification: AppNotification; close(): void }>();

/** Pushes flow once the app has asked for its address. Without a source the app has none. */
export function connectPushes(next: PushSource): () => void {
  source = next;
  return () => {
    source = null;
    stopListening();
  };
}

function stopListening() {
  disconnect?.();
  disconnect = null;
}

function receive(push: Omit<AppNotification, 'id'>) {
  arrive({ id: crypto.randomUUID(), ...push });
  if (document.hidden && backgroundTask) void deliver(backgroundTask, { ok: true, data: { data: push.data } });
}

function arrive(notification: AppNotification) {
  if (document.hidden) return show(notification, true);
  for (const hear of arrivals) hear(notification);
  const { banner, list, sound } = decide?.(notification) ?? { banner: false, list: false, sound: false };
  if (banner || list) show(notification, sound);
}

/** The browser's notifications are banner and list in one. Without the user's permission it shows none. */
function show(notification: AppNotification, sound: boolean) {
  const { id, title, body } = notification;
  if ((!title && !body) || globalThis.Notification?.permission !== 'granted') return;
  let shown: Notification;
  try {
    shown = new Notification(title ?? 'Velmora', { body: body ?? undefined, tag: id, silent: !sound });
  } catch {
    return; // the browsers of phones don't let a page show any
  }
  open.set(id, { notification, close: () => shown.close() });
  shown.addEventListener('close', () => open.delete(id));
  shown.addEventListener('click', () => {
    window.focus();
    shown.close();
    latestTap = notification;
    for (const hear of taps) hear(notification);
  });
}

function heardBy(listeners: Set<(notification: AppNotification) => void>) {
  return (listener: (notification: AppNotification) => void) => {
    const hear = (notification: AppNotification) => listener(notification);
    listeners.add(hear);
    return () => void listeners.delete(hear);
  };
}

export const notifications: Notifications = {
  async pushToken() {
    if (!source) return null;
    const address = localStorage.getItem(addressKey) ?? crypto.randomUUID();
    localStorage.setItem(addressKey, address);
    disconnect ??= source(address, receive);
    return address;
  },
  // A page keeps its address until it gives it up.
  onPushToken: () => () => {},
  async unregister() {
    stopListening();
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
  onArrival: heardBy(arrivals),
  onTap: heardBy(taps),
  lastTap: async () => latestTap,

  post: async ({ title, body, data }) => arrive({ id: crypto.randomUUID(), title, body, data }),
  shown: async () => [...open.values()].map(({ notification }) => notification),
  async dismiss(id) {
    open.get(id)?.close();
    open.delete(id);
  },

  runInBackground: async (task) => void (backgroundTask = task),
};
