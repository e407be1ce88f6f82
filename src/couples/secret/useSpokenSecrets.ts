import { useEffect, useRef } from 'react';
import { useReadOut } from '@/conversation/thread/state/useSpokenArrivals';
import type { SecretLine } from './store/secretHistory';

/** Reads out what the partner writes while somebody is in the secret chat. Under the lock, or another screen, nobody is. */
export function useSpokenSecrets(who: string, lines: readonly SecretLine[] | null, isReady: boolean) {
  const known = useRef<ReadonlySet<string> | null>(null);
  useEffect(() => {
    if (!isReady) known.current = null;
  }, [isReady]);

  function take() {
    const before = known.current;
    const all = lines ?? [];
    known.current = new Set(all.map(({ id }) => id));
    if (!before) return [];
    const first = all.findIndex(({ id }) => before.has(id)); // older pages come in before it
    return all.slice(Math.max(first, 0)).filter((line) => line.who === 'them' && !before.has(line.id));
  }

  useReadOut({ newest: lines, isReady, take, said: ({ body }) => ({ who, text: body }) });
}
