import { useState } from 'react';
import { onLaidOut } from '@/design/motion/onLaidOut';

/** The size of a view in dp, at first 0 by 0, and what the view calls when it is laid out. */
export function useLaidOut() {
  const [size, setSize] = useState({ width: 0, height: 0 });
  const onLayout = onLaidOut(({ width, height }) =>
    setSize((before) => (before.width === width && before.height === height ? before : { width, height })),
  );
  return { ...size, onLayout };
}
