/*
 * Turns the colour table, which lists both themes under each colour, into one flat palette per
 * theme when the module loads. For given accents it then makes a copy in which eight colours are
 * replaced.
 */
import { type AccentKey, accentInk } from './accents';
import { type ColourKey, type Theme, colours } from './colours';

/** The colours of one theme, with the person's accents in them. */
export type Palette = Record<ColourKey, string>;

export const palettes: Record<Theme, Palette> = { light: paletteOf('light'), dark: paletteOf('dark') };

function paletteOf(theme: Theme) {
  return Object.fromEntries(Object.entries(colours).map(([key, colour]) => [key, colour[theme]])) as Palette;
}

export function paletteFor(theme: Theme, accent: AccentKey, couplesAccent: AccentKey): Palette {
  const own = accentInk(accent, theme);
  const couples = accentInk(couplesAccent, theme);
  // The base must be spread first, or it would overwrite the accents. The result is a new object,
  // so the shared palettes stay as they are.
  return {
    ...palettes[theme],
    gold: own.base,
    'gold.text': own.text,
    'gold.wash': own.wash,
    'gold.wash.rule': own.washRule,
    'accent.red': couples.base,
    'accent.red.text': couples.text,
    'accent.red.wash': couples.wash,
    'accent.red.wash.rule': couples.washRule,
  };
}
