import { findNativeModule } from '../device/nativeModule';

/** The app's own module that draws the home-screen widget. */
export type Widget = {
  /** Hands over a new picture as JSON text. */
  write(snapshot: string): unknown;
  clear(): unknown;
};

export const findWidget = () => findNativeModule<Widget>('VelmoraWidget');
