export function median(values: number[]): number {
  const sorted = [...values].sort((a, b) => a - b);
  return sorted[Math.floor(sorted.length / 2)] ?? Number.NaN;
}

/** The median length of a step in milliseconds, after a few to warm up. */
export async function medianOf(times: number, step: () => Promise<unknown>): Promise<number> {
  const lengths: number[] = [];
  for (let i = -3; i < times; i++) {
    const began = performance.now();
    await step();
    if (i >= 0) lengths.push(performance.now() - began);
  }
  return median(lengths);
}

/** How often a step is done in a second, with several on their way at once. */
export async function ratePerSecond(atOnce: number, ms: number, step: () => Promise<unknown>): Promise<number> {
  await Promise.all(Array.from({ length: atOnce }, step));
  const began = performance.now();
  let done = 0;
  async function keepGoing() {
    while (performance.now() - began < ms) {
      await step();
      done++;
    }
  }
  await Promise.all(Array.from({ length: atOnce }, keepGoing));
  return (done / (performance.now() - began)) * 1000;
}
