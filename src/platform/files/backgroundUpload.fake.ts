import type { BackgroundUpload } from './backgroundUpload.types';
import { fakeNativeModule } from '../device/nativeModule.fake';

/** Knows no job and takes every one, until a test scripts its answers. */
export const fakeBackgroundUpload = () =>
  fakeNativeModule<BackgroundUpload>('BackgroundUpload', {
    status: async () => ({ state: 'unknown' }),
    enqueue: async () => {},
    cancel: async () => {},
    cancelAll: async () => {},
  });
