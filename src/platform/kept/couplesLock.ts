/*
 * Prefers the app's native module, looked up anew at each call, and otherwise falls back to
 * expo-screen-capture.
 */
import { allowScreenCaptureAsync, preventScreenCaptureAsync } from 'expo-screen-capture';
import type { CouplesLock } from './couplesLock.types';
import { findNativeModule } from '../device/nativeModule';

/** What a build without the module can do. */
const plain: CouplesLock = {
  setLockedRoom() {},
  // Both go by the library's default key, so a single false undoes a repeated true.
  setSecure: (on) => (on ? preventScreenCaptureAsync() : allowScreenCaptureAsync()),
};

export const findCouplesLock = () => findNativeModule<CouplesLock>('CouplesLock') ?? plain;
