/*
 * Registers both sets of fonts with the page, but starts and awaits the loading of `text` alone.
 */
import type { FontFiles, LoadFonts } from './fonts.types';

export const loadFonts: LoadFonts = async ({ text, ornament }) => {
  known(ornament);
  // One file that fails rejects the whole promise.
  await Promise.all(known(text).map((font) => font.load()));
};

function known(files: FontFiles) {
  const fonts = Object.entries(files).map(([name, file]) => new FontFace(name, `url("${file}")`, { display: 'swap' }));
  for (const font of fonts) document.fonts.add(font);
  return fonts;
}
