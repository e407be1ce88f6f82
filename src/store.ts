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

/** Tells of changes in a task of its own: drawing them would hold up the request that the same press begins. */
export function toldLater<T>(store: Store<T>): Store<T> {
  const listeners = createListeners();
  let isDue = false;
  store.subscribe(() => {
    if (isDue) return;
    isDue = true;
    setTimeout(() => {
      isDue = false;
      listeners.tell();
    });
  });
  return { ...store, subscribe: listeners.add };
}

/** The store's value, for a component that draws anew whenever it changes. */
export function useStore<T>({ subscribe, get }: Pick<Store<T>, 'subscribe' | 'get'>): T {
  return useSyncExternalStore(subscribe, get, get);
}
