/*
 * Looks the upload module up by its name on each call.
 */
import type { FindBackgroundUpload } from './backgroundUpload.types';
import { findNativeModule } from '../device/nativeModule';

export const findBackgroundUpload: FindBackgroundUpload = () => findNativeModule('BackgroundUpload');
