/*
 * Gives a test the native module with two calls that do nothing.
 */
import type { CouplesLock } from './couplesLock.types';
import { fakeNativeModule } from '../device/nativeModule.fake';

export const fakeCouplesLock = () =>
  fakeNativeModule<CouplesLock>('CouplesLock', { setLockedRoom: () => {}, setSecure: () => {} });
