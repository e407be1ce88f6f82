export function median(values: number[]): number {
  const sorted = [...values].sort((a, b) => a - b);
  return sorted[Math.floor(sorted.length / 2)] ?? Number.NaN;
}

/** The length of a step in milliseconds. */
export async function lengthOf(step: () => Promise<unknown>): Promise<number> {
  const began = performance.now();
  await step();
  return performance.now() - began;
}

/** The median length of a step in milliseconds, after a few to warm up. */
export async function medianOf(times: number, step: () => Promise<unknown>): Promise<number> {
  const [length] = await byTurns(times, [() => lengthOf(step)]);
  return length;
}

/** The median of what each step answers. Taken by turns, so that whatever else the machine does slows all of them. */
export async function byTurns<const Steps extends readonly (() => Promise<number>)[]>(times: number, steps: Steps) {
  const lengths: number[][] = steps.map(() => []);
  for (let round = -3; round < times; round++) {
    for (const [at, step] of steps.entries()) {
      const length = await step();
      if (round >= 0) lengths[at]?.push(length);
    }
  }
  return lengths.map(median) as { [At in keyof Steps]: number };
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
