import type { StyleProp, ViewStyle } from 'react-native';
import { useStill } from '@/design/motion/reducedMotion';
import { MovingPicture } from '@/platform/pictures/movingPicture';
import type { GiphyRef } from '../giphyRef';

type Props = { gif: GiphyRef; fit?: 'cover' | 'contain'; style: StyleProp<ViewStyle> };

/** A GIF that plays, unless the user asked for less motion. */
export function GiphyPicture({ gif, fit, style }: Props) {
  const { still, small } = gif.urls;
  return <MovingPicture uri={useStill() ? still : small} still={still} fit={fit} style={style} />;
}
