import type { StepByStep } from './stepByStep.types';

/** How long to wait for a change that turns out to be none. */
const PATIENCE_MS = 300;

/**
 * The browser's history only notes what was drawn. It would take changes that are made at once for a single one, and
 * Back would leave the app or lead to a screen that is closed.
 */
export const stepByStep: StepByStep = (navigation) => {
  let made = Promise.resolve();
  return (change) => {
    made = made.then(() => {
      const drawn = new Promise<void>((resolve) => {
        const nothingChanged = setTimeout(resolve, PATIENCE_MS);
        const release = navigation.addListener('state', () => {
          release();
          clearTimeout(nothingChanged);
          setTimeout(resolve); // the history notes it now, too
        });
      });
      change();
      return drawn;
    });
  };
};
