/*
 * Shows a picture that fills a rounded box. The box is first shaped by `photoBox` without a size;
 * when the picture reports its size on loading, that is stored and the box is worked out again.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { radius } from '@/design/tokens/sizes';
import { MovingPicture } from '@/platform/pictures/movingPicture';
import type { MovingPictureProps } from '@/platform/pictures/movingPicture.types';
import { photoBox, type PhotoSize } from '../thread/photoBox';

/** A photo in a box that takes its shape once it has loaded. */
export function ChatPhoto({ uri, cacheKey }: Pick<MovingPictureProps, 'uri' | 'cacheKey'>) {
  const { c } = useTheme();
  const [size, setSize] = useState<PhotoSize | null>(null);
  // `resizeMode` is meant for the picture, so it is taken out before the rest becomes the box's
  // style.
  const { resizeMode, ...box } = photoBox(size);
  return (
    <View style={[styles.box, box, { backgroundColor: c['bg.sunken'] }]}>
      <MovingPicture uri={uri} cacheKey={cacheKey} fit={resizeMode} onLoad={setSize} style={StyleSheet.absoluteFill} />
    </View>
  );
}

const styles = StyleSheet.create({ box: { maxWidth: '100%', overflow: 'hidden', borderRadius: radius.lg } });
