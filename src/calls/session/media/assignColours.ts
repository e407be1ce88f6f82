type Item = { id: string; preferred: number };

/** Gives everybody a colour of their own, by its place: the one they had, else the one they prefer, else the next free. */
export function assignColours(
  items: readonly Item[],
  slots: number,
  previous: ReadonlyMap<string, number> = new Map(),
): Map<string, number> {
  const given = new Map<string, number>();
  if (slots <= 0) return given;
  const taken = new Set<number>();
  const give = (id: string, slot: number) => {
    given.set(id, slot);
    taken.add(slot);
  };
  for (const { id } of items) {
    const slot = previous.get(id) ?? -1;
    if (Number.isInteger(slot) && slot >= 0 && slot < slots && !taken.has(slot)) give(id, slot);
  }
  for (const { id, preferred } of items) {
    if (given.has(id)) continue;
    const first = ((Math.trunc(preferred) % slots) + slots) % slots;
    const ring = Array.from({ length: slots }, (_slot, step) => (first + step) % slots);
    give(id, ring.find((slot) => !taken.has(slot)) ?? first);
  }
  return given;
}
