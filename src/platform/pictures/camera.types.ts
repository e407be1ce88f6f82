import type { Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import type { StoredImage } from './images.types';

export type CameraHandle = {
  /** Writes the picture into the cache as the camera gives it. */
  takePhoto(): Promise<StoredImage>;
  /** Records until `stopRecording` or the limit, and gives the file's address, or null when nothing was written. */
  record(options: { maxSeconds: number }): Promise<string | null>;
  stopRecording(): void;
};

/** Shows what the camera sees. Asks for nothing: show it once the camera is allowed. */
export type CameraProps = {
  ref?: Ref<CameraHandle>;
  facing: 'front' | 'back';
  kind?: 'photo' | 'video';
  flash?: 'off' | 'on' | 'auto';
  /** Records without sound, and then the microphone need not be allowed. */
  muted?: boolean;
  onReady?(): void;
  onFailed?(reason: string): void;
  /** The text of a QR code in sight, again and again while it is there. */
  onCode?(text: string): void;
  style?: StyleProp<ViewStyle>;
};
