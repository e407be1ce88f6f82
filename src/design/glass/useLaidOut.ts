import { useState } from 'react';
import type { LayoutChangeEvent } from 'react-native';

/** The size of a view in dp, at first 0 by 0, and what the view calls when it is laid out. */
export function useLaidOut() {
  const [size, setSize] = useState({ width: 0, height: 0 });
  function onLayout({ nativeEvent }: LayoutChangeEvent) {
    const { width, height } = nativeEvent.layout;
    setSize((before) => (before.width === width && before.height === height ? before : { width, height }));
  }
  return { ...size, onLayout };
}
