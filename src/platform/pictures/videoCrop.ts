/*
 * Looks up the native crop module, and answers null without one.
 */
import { findNativeModule } from '../device/nativeModule';
import type { FindVideoCrop } from './videoCrop.types';

export const findVideoCrop: FindVideoCrop = () => findNativeModule('VideoCrop');
