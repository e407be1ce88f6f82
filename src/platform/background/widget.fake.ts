/*
 * Stands in for the widget's native module; both calls do nothing.
 */
import { fakeNativeModule } from '../device/nativeModule.fake';
import type { Widget } from './widget';

export const fakeWidget = () => fakeNativeModule<Widget>('VelmoraWidget', { write: () => {}, clear: () => {} });
