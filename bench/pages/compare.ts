import { flushSync } from 'react-dom';
import { median } from '../timing';

/** How many milliseconds it takes until what a step changes is drawn. */
export function drawingTime(step: () => void): number {
  const began = performance.now();
  flushSync(step);
  document.body.getBoundingClientRect(); // lays out
  return performance.now() - began;
}

type Run = { first: number; next: number };

/** Draws ours and the bare one by turns. Answers the median milliseconds of the first drawing and of the next one. */
export async function compare<What>(
  draw: (what: What) => Run,
  Ours: What,
  Bare: What,
): Promise<{ ours: Run; bare: Run }> {
  const ours: Run[] = [];
  const bare: Run[] = [];
  for (let i = 0; i < 45; i++) {
    ours.push(draw(Ours));
    bare.push(draw(Bare));
    await new Promise((done) => setTimeout(done));
  }
  const of = (runs: Run[]): Run => ({
    first: median(runs.slice(5).map(({ first }) => first)),
    next: median(runs.slice(5).map(({ next }) => next)),
  });
  return { ours: of(ours), bare: of(bare) };
}
