import { useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { alpha } from '@/design/tokens/colourMaths';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { loadedSize } from '@/platform/loadedSize';
import { Play } from '@/ui/classic/mediaIcons';
import { photoBox, type PhotoSize } from '../thread/photoBox';

type Props = { thumb: string | null; length: string };

/** A video's still frame, with how long it runs. */
export function VideoTile({ thumb, length }: Props) {
  const { c } = useTheme();
  const [size, setSize] = useState<PhotoSize | null>(null);
  const { resizeMode, ...box } = photoBox(size);
  return (
    <View style={[styles.tile, box, { backgroundColor: c['bg.sunken'] }]}>
      {thumb && (
        <Image
          source={{ uri: thumb }}
          resizeMode={resizeMode}
          resizeMethod="resize"
          onLoad={(event) => setSize(loadedSize(event) ?? size)}
          style={StyleSheet.absoluteFill}
        />
      )}
      <View style={[styles.disc, { backgroundColor: alpha(c.ink, 0.55) }]}>
        <View style={styles.play}>
          <Play size={20} color={c['ink.on']} />
        </View>
      </View>
      {length !== '' && (
        <View style={[styles.length, { backgroundColor: alpha(c.ink, 0.6) }]}>
          <Text variant="micro" tabular color={c['ink.on']}>
            {length}
          </Text>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  tile: { borderRadius: radius.lg, overflow: 'hidden', alignItems: 'center', justifyContent: 'center' },
  disc: {
    width: control.buttonMinHeight,
    height: control.buttonMinHeight,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
  },
  play: { marginLeft: space[1] }, // a triangle's weight lies to its left
  length: {
    position: 'absolute',
    right: space[4],
    bottom: space[4],
    paddingHorizontal: space[3],
    borderRadius: radius.sm,
  },
});
