import { useState } from 'react';
import { onLaidOut } from '@/design/motion/onLaidOut';

/** The size of a view in dp, at first 0 by 0, and what the view calls when it is laid out. */
export function useLaidOut() {
  const [size, setSize] = useState({ width: 0, height: 0 });
  const onLayout = onLaidOut(({ width, height }) => {
    // React keeps a change to the same until it draws the view anew. One at rest would gather them for ever.
    if (width !== size.width || height !== size.height) setSize({ width, height });
  });
  return { ...size, onLayout };
}
