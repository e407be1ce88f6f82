import { isInFront, onFrontChange } from '@/platform/foreground';

/** Runs the work every so often while the app is in front, and at once whenever it comes there. Answers the release. */
export function whileInFront(everyMs: number, work: () => void): () => void {
  const beat = setInterval(() => isInFront() && work(), everyMs);
  const release = onFrontChange((inFront) => inFront && work());
  return () => {
    clearInterval(beat);
    release();
  };
}
