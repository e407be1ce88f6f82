import type { StreamViewProps } from './StreamView.types';

/** Loaded with the first picture, as in `webrtc`. */
const library = (): typeof import('react-native-webrtc') => require('react-native-webrtc');

type NativeStream = InstanceType<ReturnType<typeof library>['MediaStream']>;

/** The picture of a stream, filling its box. It makes no sound. */
export function StreamView({ stream, mirror = false, onTop = false, whole = false, style }: StreamViewProps) {
  const { RTCView } = library();
  return (
    <RTCView
      streamURL={(stream as NativeStream).toURL()}
      objectFit={whole ? 'contain' : 'cover'}
      mirror={mirror}
      zOrder={onTop ? 1 : 0}
      style={style}
    />
  );
}
