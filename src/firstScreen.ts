import { createListeners } from './listeners';

let isDrawn = false;
const waiting = createListeners();

/** Says that the app's first real screen stands. Only the first call of a run counts. */
export function markFirstScreen() {
  if (isDrawn) return;
  isDrawn = true;
  waiting.tell();
}

/** Tells when the first real screen stands, at once when it does. Answers the release. */
export function onFirstScreen(listener: () => void): () => void {
  if (isDrawn) {
    listener();
    return () => {};
  }
  return waiting.add(listener, listener);
}
