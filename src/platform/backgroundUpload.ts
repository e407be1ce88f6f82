/*
 * Looks the native upload module up at each call, not at import.
 */
import type { FindBackgroundUpload } from './backgroundUpload.types';
import { findNativeModule } from './nativeModule';

export const findBackgroundUpload: FindBackgroundUpload = () => findNativeModule('BackgroundUpload');
