/*
 * Shows the phone's camera and passes the calls made on `ref` to the mounted view. The view's own
 * events go back through the callbacks in the props.
 */
import { CameraView } from 'expo-camera';
import { useImperativeHandle, useRef } from 'react';
import type { CameraProps } from './camera.types';

export function Camera(props: CameraProps) {
  const { ref, facing, kind = 'photo', flash = 'off', muted = false, onReady, onFailed, onCode, style } = props;
  const view = useRef<CameraView>(null);
  useImperativeHandle(ref, () => ({
    async takePhoto() {
      // `view.current` is null once the camera is unmounted. The call then gives undefined, which
      // the next line turns into an error.
      const photo = await view.current?.takePictureAsync({ quality: 1, exif: false, shutterSound: false });
      if (!photo) throw new Error('The camera is gone.');
      return { uri: photo.uri, width: photo.width, height: photo.height };
    },
    // Stays pending while the recording runs: `stopRecording` or the limit settles it. Without a
    // view it gives null at once.
    record: async ({ maxSeconds }) => (await view.current?.recordAsync({ maxDuration: maxSeconds }))?.uri ?? null,
    stopRecording: () => view.current?.stopRecording(),
  }));
  return (
    <CameraView
      ref={view}
      facing={facing}
      mode={kind === 'video' ? 'video' : 'picture'}
      flash={flash}
      mute={muted}
      barcodeScannerSettings={{ barcodeTypes: ['qr'] }}
      onBarcodeScanned={onCode && (({ data }) => onCode(data))}
      onCameraReady={onReady}
      onMountError={({ message }) => onFailed?.(message)}
      style={style}
    />
  );
}
