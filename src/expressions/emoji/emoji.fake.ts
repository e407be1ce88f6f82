/*
 * Gives tests a small animation and a global fetch that serves it by emoji code. Addresses outside
 * the animation service pass through to the fetch that was there before, which the returned
 * function puts back.
 */
import { NOTO_BASE } from '../emojiSequences';

/**
 * A Lottie property that doesn't move: a is 0 and k is the value itself. A moving one, like the
 * scale below, has a at 1 and keyframes in k.
 */
const still = (k: unknown) => ({ a: 0, k });

/** A face that grows. */
export const ANIMATION = {
  v: '5.7.0',
  fr: 30,
  ip: 0,
  op: 30,
  w: 100,
  h: 100,
  layers: [
    {
      ty: 4,
      ip: 0,
      op: 30,
      st: 0,
      ks: {
        p: still([50, 50]),
        s: {
          a: 1,
          k: [
            { t: 0, s: [60, 60], i: { x: 1, y: 1 }, o: { x: 0, y: 0 } },
            { t: 29, s: [100, 100] },
          ],
        },
      },
      shapes: [
        {
          ty: 'gr',
          it: [
            { ty: 'el', p: still([0, 0]), s: still([90, 90]) },
            { ty: 'fl', c: still([1, 0.75, 0.2, 1]), o: still(100) },
            { ty: 'tr', p: still([0, 0]), a: still([0, 0]), s: still([100, 100]), r: still(0), o: still(100) },
          ],
        },
      ],
    },
  ],
};

/** Answers for the service of animations, until released. It has those with these codes, and none other. */
export function fakeAnimations(codes: Record<string, unknown> = { '1f600': ANIMATION }): () => void {
  const { fetch } = globalThis;
  globalThis.fetch = async (to, init) => {
    const address = String(to);
    if (!address.startsWith(NOTO_BASE)) return fetch(to, init);
    // What follows the base, such as 1f600/lottie.json, is cut at the slash and leaves the code
    // 1f600.
    const [code = ''] = address.slice(NOTO_BASE.length).split('/');
    return code in codes ? Response.json(codes[code]) : new Response('', { status: 404 });
  };
  return () => void (globalThis.fetch = fetch);
}
