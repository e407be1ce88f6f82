/** Frames a second, for so long. */
export function framesShown(ms: number): Promise<number> {
  const began = performance.now();
  let frames = 0;
  return new Promise((done) => {
    const next = (now: number) => {
      frames++;
      // The frame that passes the end still counts, and the time really taken divides: 61 frames
      // in 1,017 ms give about 60.
      if (now - began < ms) requestAnimationFrame(next);
      else done((1000 * frames) / (now - began));
    };
    requestAnimationFrame(next);
  });
}
