import { useEffect, useState } from 'react';

/**
 * Holds something that has to be released, such as a player, for as long as the component is shown. It is made once:
 * later arguments of `create` change nothing.
 */
export function useReleased<Held extends { release(): void }>(create: () => Held): Held {
  const [held] = useState(() => ({ value: create(), leaving: undefined as ReturnType<typeof setTimeout> | undefined }));
  useEffect(() => {
    clearTimeout(held.leaving);
    // React may take an effect back and run it again at once, which must not cost the player its life.
    return () => void (held.leaving = setTimeout(() => held.value.release(), 0));
  }, [held]);
  return held.value;
}
