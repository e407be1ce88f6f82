import type { AfterDrawing } from './drawing.types';

/** A page fetches the scripts of a screen when it opens. There is nothing to read until they have come. */
export const afterDrawing: AfterDrawing = (view, run) => {
  const element = view as unknown as HTMLElement | null;
  let frame = requestAnimationFrame(function look() {
    frame = requestAnimationFrame(element?.textContent === '' ? look : run);
  });
  return () => cancelAnimationFrame(frame);
};
