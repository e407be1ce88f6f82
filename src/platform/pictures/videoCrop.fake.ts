import { fakeNativeModule } from '../device/nativeModule.fake';
import type { VideoCrop } from './videoCrop.types';

/** Takes every video for a portrait one of ten seconds and hands it back uncut, until a test scripts its answers. */
export const fakeVideoCrop = () =>
  fakeNativeModule<VideoCrop>('VideoCrop', {
    probe: async () => ({ width: 720, height: 1280, durationMs: 10_000 }),
    crop: async (uri, { outWidth, outHeight }) => ({ uri, width: outWidth, height: outHeight }),
    cancel: async () => {},
  });
