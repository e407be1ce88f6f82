/** The measures of every surface that shows emoji, stickers and GIFs, in dp. */
export const EXPRESSION = {
  /** Size of each glyph of a big-emoji line of one, two and three glyphs. */
  bigEmoji: [88, 68, 56],
  /** Side of a sticker (pack, photo or GIF-service sticker) in a thread line. */
  sticker: 148,
  /** Width of a GIF in a thread line. */
  gifWidth: 220,
  /** Greatest height of a GIF in a thread line. */
  gifMaxHeight: 280,
  /** Height of the expression panel before any keyboard height is known. */
  panelHeight: 320,
  /** Least panel height taken from a keyboard height. */
  panelMin: 260,
  /** Greatest panel height taken from a keyboard height. */
  panelMax: 420,
  /** Panel height while a search field of a tab has the focus. */
  searchHeight: 216,
  /** The emoji tab's cell and row size. */
  emojiCell: 44,
  /** Font size of an emoji in the emoji tab. */
  emojiGlyph: 28,
  /** Size of the large emoji shown while one is held in the emoji tab. */
  preview: 132,
  /** The cell size of the stickers tab and of the GIF-service sticker grid. */
  stickerCell: 84,
  /** Columns of the GIF grid. */
  gifColumns: 2,
  /** Base size of the sticker maker's preview, which is drawn at 0.62 of it. */
  makerPreview: 220,
  /** Factor from a box's size to the font size of a still emoji glyph, applied before a further factor of 0.86. */
  glyphFill: 0.82,
} as const;
