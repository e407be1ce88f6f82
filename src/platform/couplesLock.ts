/*
 * Looks the native module up by name at each call.
 */
import type { CouplesLock } from './couplesLock.types';
import { findNativeModule } from './nativeModule';

export const findCouplesLock = () => findNativeModule<CouplesLock>('CouplesLock');
