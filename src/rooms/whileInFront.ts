import { onBackOnline } from '@/backend/client/online';
import { isInFront, onFrontChange } from '@/platform/background/foreground';

/**
 * Runs the work every so often while the app is in front, and at once whenever it comes there or back online. Answers the
 * release.
 */
export function whileInFront(everyMs: number, work: () => void): () => void {
  const again = () => void (isInFront() && work());
  const beat = setInterval(again, everyMs);
  const releases = [onFrontChange((inFront) => inFront && work()), onBackOnline(again)];
  return () => {
    clearInterval(beat);
    for (const release of releases) release();
  };
}
