import type { Foreground } from './foreground.types';

/** A page is in front while its tab shows. Without a page, as in tests, the app always is. */
export const isInFront: Foreground['isInFront'] = () => globalThis.document?.visibilityState !== 'hidden';

export const onFrontChange: Foreground['onFrontChange'] = (listener) => {
  const tell = () => listener(isInFront());
  globalThis.document?.addEventListener('visibilitychange', tell);
  return () => globalThis.document?.removeEventListener('visibilitychange', tell);
};
