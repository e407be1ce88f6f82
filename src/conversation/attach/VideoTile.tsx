/*
 * Shows a video's still picture under a play sign, with its length in the lower right corner. The
 * tile's shape follows the picture: its size is reported on load, kept by useLoadedSize, and
 * turned by photoBox into a box and a way to fit. Nothing here plays or handles a press; the
 * bubble around it does the latter.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { alpha } from '@/design/tokens/colourMaths';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { MovingPicture } from '@/platform/pictures/movingPicture';
import { sentPicture } from '@/rooms/files/sentPictures';
import { Play } from '@/ui/classic/mediaIcons';
import { photoBox } from '../thread/photoBox';
import type { VideoLine } from '../thread/threadRow';
import { useLoadedSize } from '../thread/useLoadedSize';

/** A video's still frame, with how long it runs. */
export function VideoTile({ id, thumb, cacheKey, length }: VideoLine) {
  const { c } = useTheme();
  const [size, onLoad] = useLoadedSize(id);
  // `resizeMode` is for the picture and the rest is for the tile, so they are parted here.
  const { resizeMode, ...box } = photoBox(size);
  // The order is the stacking: the picture fills the tile, and the disc and the length are drawn
  // over it. Moved last, the picture would hide both. The sunken background shows as long as there
  // is no picture, and an empty length draws no badge.
  return (
    <View style={[styles.tile, box, { backgroundColor: c['bg.sunken'] }]}>
      <MovingPicture
        {...{ cacheKey, onLoad }}
        uri={thumb}
        still={id && sentPicture(id)}
        fit={resizeMode}
        style={StyleSheet.absoluteFill}
      />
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

/**
 * `overflow` cuts the picture to the rounded corners. The length is placed absolutely, so it takes
 * no room and the disc stays in the centre.
 */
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
