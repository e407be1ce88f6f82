import { useRef, useState } from 'react';
import { useFailure } from '@/backend/client/useFailure';
import { screenReader } from '@/platform/keys/screenReader';
import type { AuthResult } from '../AuthContext';

export type Refused = Extract<AuthResult, { ok: false }>;

/**
 * Asks the backend one thing at a time, each under a name, and keeps what to tell the user of a refusal. `refuse` is for
 * what needs no asking.
 */
export function useAsking<Name extends string>() {
  const [busy, setBusy] = useState<Name | null>(null);
  const [error, setError] = useFailure();
  const isBusy = useRef(false); // two presses can come before anything is drawn again
  async function ask(name: Name, request: () => Promise<AuthResult>, sentence: (refused: Refused) => string) {
    if (isBusy.current) return null;
    isBusy.current = true;
    setBusy(name);
    setError(null);
    const result = await request();
    isBusy.current = false;
    setBusy(null);
    if (!result.ok) setError(sentence(result));
    return result;
  }
  function refuse(line: string) {
    if (line === error) screenReader.announce(line); // nothing changes that would be read out again
    else setError(line);
  }
  return { busy, error, ask, refuse, clear: () => setError(null) };
}
