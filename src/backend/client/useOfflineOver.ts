import { useEffect, useEffectEvent } from 'react';
import { errorSentences } from './errorSentences';
import { onBackOnline } from './online';

/** Takes back that the phone is offline, as soon as it no longer is. */
export function useOfflineOver(shown: string | null | undefined, forget: () => void): void {
  const onBack = useEffectEvent(() => {
    if (shown?.includes(errorSentences.offline)) forget();
  });
  useEffect(() => onBackOnline(() => onBack()), []);
}
