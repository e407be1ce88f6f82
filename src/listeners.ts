/** Those who want to hear of something. What `add` returns ends it for this one listener. */
export function createListeners<Told extends unknown[] = [], Answer = void>() {
  const held = new Map<unknown, (...told: Told) => Answer>();
  return {
    /** The same function may listen twice, unless its key says that it is still the one listener. */
    add(listener: (...told: Told) => Answer, key: unknown = {}): () => void {
      held.set(key, listener);
      return () => void held.delete(key);
    },
    /** Gives back what each of them answers. Whoever joins or leaves meanwhile does so from the next time on. */
    tell: (...told: Told): Answer[] => Array.from(held.values(), (listener) => listener(...told)),
    clear: () => held.clear(),
  };
}
