import { createListeners } from '@/listeners';
import { config } from '@/platform/device/config';
import { network } from '@/platform/device/network';
import type { NetworkInfo } from '@/platform/device/network.types';
import { createStore, useStore } from '@/store';
import { report } from './report';

export const OFFLINE_LINE = "You're offline. Messages will send when you're back.";

/** Null until it is known. */
const online = createStore<boolean | null>(null);
const backOnline = createListeners();
let isStarted = false;

export function onlineOf(info: NetworkInfo | null): boolean | null {
  if (info?.connected === false || info?.reachable === false) return false;
  return info?.connected ? true : null;
}

/** Watches the network from the first question on, until the app ends. */
function start() {
  if (isStarted) return;
  isStarted = true;
  try {
    network.watch(`${config.supabaseUrl ?? ''}/rest/v1/`, (info) => {
      const wasOffline = online.get() === false;
      online.set(onlineOf(info));
      if (wasOffline && online.get()) backOnline.tell();
    });
  } catch (error) {
    report(error, 'network.start');
  }
}

export function isOnline(): boolean | null {
  start();
  return online.get();
}

const followed = {
  get: online.get,
  subscribe(listener: () => void) {
    start();
    return online.subscribe(listener);
  },
};

/** Whether the backend can be reached, for a screen that draws anew whenever that changes. */
export const useOnline = (): boolean | null => useStore(followed);

/** Runs the callback whenever the phone comes back online, until released. The first answer of a run is no return. */
export function onBackOnline(callback: () => void): () => void {
  start();
  return backOnline.add(callback);
}

/** Runs the work now, and again whenever the phone comes back online, until released. */
export function eachTimeOnline(work: () => unknown): () => void {
  void work();
  return onBackOnline(() => void work());
}
