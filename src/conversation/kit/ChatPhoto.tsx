import { useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { radius } from '@/design/tokens/sizes';
import { useFileSource } from '@/platform/fileSource';
import { photoBox, type PhotoSize } from '../thread/photoBox';

/** A photo in a box that takes its shape once it has loaded. */
export function ChatPhoto({ uri }: { uri: string | null }) {
  const { c } = useTheme();
  const [size, setSize] = useState<PhotoSize | null>(null);
  const source = useFileSource(uri ? { uri } : null);
  const { resizeMode, ...box } = photoBox(size);
  const measure = (address: string) => Image.getSize(address, (width, height) => setSize({ width, height }));
  return (
    <View style={[styles.box, box, { backgroundColor: c['bg.sunken'] }]}>
      {source && (
        <Image
          source={source}
          resizeMode={resizeMode}
          resizeMethod="resize" // or a phone would hold the whole photo in its memory
          onLoad={() => measure(source.uri)}
          style={StyleSheet.absoluteFill}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ box: { maxWidth: '100%', overflow: 'hidden', borderRadius: radius.lg } });
