import type { AfterDrawing } from './drawing.types';

/** Whatever is rendered now is on the screen two frames later. */
export const afterDrawing: AfterDrawing = (_view, run) => {
  let frame = requestAnimationFrame(() => {
    frame = requestAnimationFrame(run);
  });
  return () => cancelAnimationFrame(frame);
};
