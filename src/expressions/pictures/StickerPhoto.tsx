import { useTheme } from '@/design/theme/ThemeContext';
import { radius } from '@/design/tokens/sizes';
import { MovingPicture } from '@/platform/pictures/movingPicture';
import type { StickerShape } from '../expression';

type Props = { uri: string | null; cacheKey?: string; shape: StickerShape; size: number };

/** A sticker made from a photo. Its ground stands there until the picture does. */
export function StickerPhoto({ uri, cacheKey, shape, size }: Props) {
  const { c } = useTheme();
  const borderRadius = shape === 'circle' ? size / 2 : radius.lg;
  const look = { width: size, height: size, borderRadius, backgroundColor: c['bg.sunken'] };
  return <MovingPicture uri={uri} cacheKey={cacheKey} style={look} />;
}
