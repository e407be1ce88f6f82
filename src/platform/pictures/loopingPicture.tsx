import { Image } from 'expo-image';
import type { LoopingPictureProps } from './loopingPicture.types';

/** An animation of the app's own, in a square. */
export function LoopingPicture({ loop, still, play, size, label }: LoopingPictureProps) {
  return (
    <Image
      key={play ?? 'still'} // a new view begins at the first frame
      source={play === null ? still : loop}
      placeholder={still}
      contentFit="contain"
      placeholderContentFit="contain"
      cachePolicy="memory"
      accessible={label !== undefined}
      accessibilityRole="image"
      accessibilityLabel={label}
      accessibilityIgnoresInvertColors
      style={{ width: size, height: size }}
    />
  );
}
