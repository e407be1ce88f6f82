/*
 * Picks the colours of an icon button from its variant, its tone and whether it is lifted. The
 * accent variant is settled first and ignores the rest; the others get their glyph from the tone,
 * then a ground, and for an outline a ring.
 */
import type { Palette } from '@/design/tokens/palette';

export type IconButtonVariant = 'sunken' | 'outline' | 'accent' | 'plain';
export type IconButtonTone = 'default' | 'muted' | 'accent' | 'danger';

type Look = { ground: string; ring?: string; glyph: string };

/** A lifted button floats, so that it needs a ground. */
export function iconButtonLook(
  palette: Palette,
  variant: IconButtonVariant,
  tone: IconButtonTone,
  lifted: boolean,
): Look {
  if (variant === 'accent') return { ground: palette.gold, glyph: palette['bg.page'] };
  const glyph = glyphFor(palette, tone);
  if (variant === 'sunken') return { ground: palette['bg.sunken'], glyph };
  // Reached by outline and plain alone, as the sunken ground has already been returned.
  const ground = lifted ? palette['bg.raised'] : 'transparent';
  // Lifting takes the tone out of the ring but not out of the glyph: a danger outline has a rust
  // ring on nothing, and once lifted a `rule` ring on the raised ground, with a rust glyph both
  // times.
  return variant === 'outline'
    ? { ground, ring: ringFor(palette, lifted ? 'default' : tone), glyph }
    : { ground, glyph };
}

function glyphFor(palette: Palette, tone: IconButtonTone): string {
  const inks = { default: 'text.primary', muted: 'text.muted', accent: 'gold.text', danger: 'rust' } as const;
  return palette[inks[tone]];
}

function ringFor(palette: Palette, tone: IconButtonTone) {
  if (tone === 'accent') return palette.gold;
  return tone === 'danger' ? palette.rust : palette.rule;
}
