/*
 * Builds a fake of the native module whose methods do nothing.
 */
import type { CouplesLock } from './couplesLock.types';
import { fakeNativeModule } from './nativeModule.fake';

export const fakeCouplesLock = () =>
  fakeNativeModule<CouplesLock>('CouplesLock', { setLockedRoom: () => {}, setSecure: () => {} });
