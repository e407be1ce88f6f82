import { useState } from 'react';
import { useOfflineOver } from './useOfflineOver';

/** The sentence that tells what went wrong, and its setter. That the phone is offline is true only until it is back. */
export function useFailure() {
  const [failure, setFailure] = useState<string | null>(null);
  useOfflineOver(failure, () => setFailure(null));
  return [failure, setFailure] as const;
}
