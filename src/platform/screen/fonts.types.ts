/** Font files by the names that styles call them by. */
export type FontFiles = Record<string, string | number>;

/**
 * Makes fonts known, and completes when those of `text` can be drawn. Those of `ornament` are for a few places only:
 * a browser fetches each when a text first uses it.
 */
export type LoadFonts = (fonts: { text: FontFiles; ornament: FontFiles }) => Promise<void>;
