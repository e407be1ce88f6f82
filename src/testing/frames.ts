const STEP = 8;

/** Holds the frames of the page, so that what is animated moves only while `pass` lets the time go by. */
export function holdFrames() {
  const before = { request: globalThis.requestAnimationFrame, time: Reflect.get(globalThis, '_getAnimationTimestamp') };
  let now = performance.now();
  let waiting: FrameRequestCallback[] = [];
  globalThis.requestAnimationFrame = (callback) => waiting.push(callback);
  Reflect.set(globalThis, '_getAnimationTimestamp', () => now); // the animation library's clock

  return {
    async pass(ms: number) {
      // What has just been drawn starts its animations, some tasks later.
      for (let turn = 0; turn < 5; turn++) await new Promise((done) => setTimeout(done, 4));
      for (const end = now + ms; now < end;) {
        now = Math.min(end, now + STEP);
        const frame = waiting;
        waiting = [];
        for (const callback of frame) callback(now);
        await new Promise<void>((done) => queueMicrotask(done)); // styles follow the values in a microtask
      }
    },
    release() {
      globalThis.requestAnimationFrame = before.request;
      Reflect.set(globalThis, '_getAnimationTimestamp', before.time);
      for (const callback of waiting) requestAnimationFrame(callback);
    },
  };
}
