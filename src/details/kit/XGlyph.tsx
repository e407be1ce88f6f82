/*
 * Maps short names to shapes and draws the one asked for in the caller's colour.
 */
import { Drawing } from '@/ui/icon';
import * as shapes from '@/ui/shapes';

/**
 * Two names may share a shape, as phone and ring do. The keys make up GlyphName, so removing one
 * breaks the type check wherever it is still used.
 */
export const GLYPHS = {
  phone: shapes.handset,
  ring: shapes.handset,
  video: shapes.videoCamera,
  flame: shapes.flameWithTongue,
  search: shapes.magnifier,
  image: shapes.picture,
  star: shapes.star,
  bell: shapes.bell,
  timer: shapes.stopwatch,
  palette: shapes.paintPalette,
  cake: shapes.cake,
  pin: shapes.pin,
  bin: shapes.bin,
  chevron: shapes.chevronRight,
  repeat: shapes.sync,
} as const;

export type GlyphName = keyof typeof GLYPHS;

type Props = { name: GlyphName; size?: number; color: string };

/** The signs of the screens around a chat, all with one stroke. */
export const XGlyph = ({ name, size = 17, color }: Props) => (
  <Drawing d={GLYPHS[name]} size={size} stroke={color} strokeWidth={1.7} />
);
