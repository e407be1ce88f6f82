import { keepTitle } from '../browser/pageTitle';
import type { CouplesLock } from './couplesLock.types';
import { findNativeModule } from '../device/nativeModule';

/** What others see of a page that isn't in front is its title. */
const page: CouplesLock = { setLockedRoom() {}, setSecure: keepTitle };

export const findCouplesLock = () => findNativeModule<CouplesLock>('CouplesLock') ?? page;
