import type { CouplesLock } from './couplesLock';
import { fakeNativeModule } from './nativeModule.fake';

export const fakeCouplesLock = () =>
  fakeNativeModule<CouplesLock>('CouplesLock', { setLockedRoom: () => {}, setSecure: () => {} });
