/* What Expo's native modules and their objects are made of, as its own packages expect it. */

type Listener = (...args: unknown[]) => void;

/**
 * Keeps listeners by event name and calls them in the order they were added. Adding and removing
 * store a new array, so a listener that removes itself during `emit` doesn't disturb the round
 * under way.
 */
export class EventEmitter {
  readonly #listeners = new Map<string, Listener[]>();

  addListener(event: string, listener: Listener) {
    this.#listeners.set(event, [...this.#of(event), listener]);
    return { remove: () => this.removeListener(event, listener) };
  }
  removeListener(event: string, listener: Listener) {
    // Drops every entry of this listener, even if it was added twice.
    const others = this.#of(event).filter((other) => other !== listener);
    this.#listeners.set(event, others);
  }
  removeAllListeners(event: string) {
    this.#listeners.delete(event);
  }
  emit(event: string, ...args: unknown[]) {
    for (const listener of this.#of(event)) listener.apply(this, args);
  }
  listenerCount(event: string) {
    return this.#of(event).length;
  }
  #of(event: string) {
    return this.#listeners.get(event) ?? [];
  }
}

export class SharedObject extends EventEmitter {
  release() {}
}
