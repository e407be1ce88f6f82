import { useSyncExternalStore } from 'react';
import { createListeners } from './listeners';

/** A value that others follow. */
export type Store<T> = {
  get(): T;
  /** Tells every listener, unless the value is the same. */
  set(next: T): void;
  subscribe(listener: () => void): () => void;
};

export function createStore<T>(value: T): Store<T> {
  const listeners = createListeners();
  return {
    get: () => value,
    set(next) {
      if (Object.is(next, value)) return;
      value = next;
      listeners.tell();
    },
    subscribe: listeners.add,
  };
}

/** The store's value, for a component that draws anew whenever it changes. */
export function useStore<T>({ subscribe, get }: Pick<Store<T>, 'subscribe' | 'get'>): T {
  return useSyncExternalStore(subscribe, get, get);
}
