import type { Foreground } from './foreground.types';

/** A page is in front while its tab shows. Outside a page, as in tests, there is nothing to be behind of. */
export const isInFront: Foreground['isInFront'] = () => globalThis.document?.visibilityState !== 'hidden';

export const onFrontChange: Foreground['onFrontChange'] = (listener) => {
  const tell = () => listener(isInFront());
  globalThis.document?.addEventListener('visibilitychange', tell);
  return () => globalThis.document?.removeEventListener('visibilitychange', tell);
};
