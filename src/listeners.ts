/** Those who want to hear of something. What `add` returns ends it for this one listener. */
export function createListeners<Told extends unknown[] = [], Answer = void>() {
  const held = new Set<{ listener: (...told: Told) => Answer }>();
  return {
    add(listener: (...told: Told) => Answer): () => void {
      const one = { listener }; // the same function may listen twice
      held.add(one);
      return () => void held.delete(one);
    },
    /** Gives back what each of them answers. Whoever joins or leaves meanwhile does so from the next time on. */
    tell: (...told: Told): Answer[] => Array.from(held).map(({ listener }) => listener(...told)),
    clear: () => held.clear(),
  };
}
