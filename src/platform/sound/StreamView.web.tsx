/*
 * Shows a stream in a muted video element that fills a clipped box. The stream is attached by an
 * effect after mounting, since it is an object and not an address.
 */
import { useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import type { StreamViewProps } from './StreamView.types';

/** The picture of a stream, filling its box. It makes no sound: `webrtc` plays what is to be heard. */
export function StreamView({ stream, mirror = false, onTop = false, whole = false, style }: StreamViewProps) {
  const video = useRef<HTMLVideoElement>(null);
  useEffect(() => {
    const shown = video.current;
    if (!shown) return;
    shown.srcObject = stream as MediaStream;
    // Runs before another stream is attached and on unmounting, so the element doesn't hold on to
    // the old one.
    return () => void (shown.srcObject = null);
  }, [stream]);
  return (
    <View style={[styles.box, onTop && styles.onTop, style]}>
      <video
        ref={video}
        autoPlay
        playsInline
        muted
        style={{
          width: '100%',
          height: '100%',
          objectFit: whole ? 'contain' : 'cover',
          transform: mirror ? 'scaleX(-1)' : undefined,
        }}
      />
    </View>
  );
}

/**
 * Clipping cuts off whatever reaches beyond the box.
 */
const styles = StyleSheet.create({ box: { overflow: 'hidden' }, onTop: { zIndex: 1 } });
