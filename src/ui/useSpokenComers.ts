import { useEffect, useEffectEvent, useRef } from 'react';
import { joinNames } from '@/joinNames';
import { screenReader } from '@/platform/keys/screenReader';

/** Reads out who has come to where the user is. Whom they find there, until they are in it, hasn't come. */
export function useSpokenComers(names: readonly string[], isIn = true) {
  const before = useRef(names);
  const tell = useEffectEvent(() => {
    const come = names.filter((name) => !before.current.includes(name));
    before.current = names;
    if (isIn && come.length > 0) screenReader.announce(`${joinNames(come)} joined`);
  });
  useEffect(() => tell(), [names.join()]);
}
