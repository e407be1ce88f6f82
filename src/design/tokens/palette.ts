/** What the classic design can colour. */
export type ColourKey =
  | 'bg.page'
  | 'bg.raised'
  | 'bg.sunken'
  | 'ink'
  | 'ink.on'
  | 'ink.on.muted'
  | 'tick.read'
  | 'text.primary'
  | 'text.body'
  | 'text.muted'
  | 'text.faint'
  | 'text.fainter'
  | 'rule'
  | 'rule.strong'
  | 'gold'
  | 'gold.text'
  | 'gold.wash'
  | 'gold.wash.rule'
  | 'rust'
  | 'call.answer'
  | 'call.strip'
  | 'call.strip.on'
  | 'call.decline'
  | 'accent.red'
  | 'accent.red.text'
  | 'accent.red.wash'
  | 'accent.red.wash.rule'
  | 'ember'
  | 'track.off'
  | 'scrim'
  | 'block.sage'
  | 'block.sage.on'
  | 'block.sage.on.muted'
  | 'block.sage.kicker'
  | 'plate.tint';

/** The colours of one theme, with the person's accents in them. */
export type Palette = Record<ColourKey, string>;

export type AccentKey = 'plum' | 'violet' | 'garnet' | 'terracotta' | 'marigold' | 'sage' | 'teal' | 'ocean' | 'slate';
