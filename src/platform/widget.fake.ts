/*
 * Makes a fake native widget module whose `write` and `clear` do nothing.
 */
import { fakeNativeModule } from './nativeModule.fake';
import type { Widget } from './widget';

export const fakeWidget = () => fakeNativeModule<Widget>('VelmoraWidget', { write: () => {}, clear: () => {} });
