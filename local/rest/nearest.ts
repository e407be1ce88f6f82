/** The one whose name is most like a mistyped one, when any is like it at all. */
export function nearest<T extends { name: string }>(name: string, among: T[]): T | undefined {
  const pairsOf = (text: string) =>
    new Set(Array.from({ length: text.length + 1 }, (_, at) => ` ${text} `.slice(at, at + 2)));
  const wanted = pairsOf(name);
  let best: T | undefined;
  let most = 0.5;
  for (const one of among) {
    const pairs = pairsOf(one.name);
    const shared = [...pairs].filter((pair) => wanted.has(pair)).length;
    const likeness = (2 * shared) / (pairs.size + wanted.size);
    if (likeness > most) [best, most] = [one, likeness];
  }
  return best;
}
