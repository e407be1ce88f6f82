/*
 * Reads the TrueType files byte by byte and writes a TypeScript module with the width of each
 * letter. For each face, `widthsOf` finds the font's tables, turns a letter's code into a glyph
 * number through `cmap`, and looks up that glyph's width in `hmtx`. All faces are read before the
 * target is replaced as a whole, so a font that can't be read leaves the old module in place.
 */
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

// Reads how wide the letters of the app's fonts are. Run it by hand after a change of the fonts: npx tsx tools/faceWidths.ts

const FONTS = join(__dirname, '../assets/fonts');
const TARGET = join(__dirname, '../src/conversation/pages/faceWidths.ts');
const FACES = ['Geologica-Regular', 'Geologica-Medium', 'Geologica-SemiBold'];
const PRINTABLE = Array.from({ length: 0x7e - 0x20 + 1 }, (_, index) => String.fromCodePoint(0x20 + index)).join('');
const LETTERS = `${PRINTABLE}·–‘’“”…`;

function widthsOf(face: string) {
  const font = readFileSync(join(FONTS, `${face}.ttf`));
  const tables = new Map<string, number>();
  // The directory starts after a header of 12 bytes. Each entry takes 16: the name in the first
  // four, the table's offset at 8.
  for (let at = 12, left = font.readUInt16BE(4); left > 0; at += 16, left--) {
    tables.set(font.toString('latin1', at, at + 4), font.readUInt32BE(at + 8));
  }
  const table = (name: string) => tables.get(name) ?? 0;
  const [cmap, hmtx] = [table('cmap'), table('hmtx')];
  const measured = font.readUInt16BE(table('hhea') + 34); // the glyphs after these are all as wide as the last

  /** From a subtable of format 4, which every font has for the letters below 0x10000. */
  const subtables = Array.from({ length: font.readUInt16BE(cmap + 2) }, (_, index) =>
    font.readUInt32BE(cmap + 8 + index * 8),
  ).map((offset) => cmap + offset);
  const segments = subtables.find((at) => font.readUInt16BE(at) === 4) ?? 0;
  // The font stores twice the number of segments, which is also the length in bytes of each of the
  // arrays that `glyphOf` reads side by side.
  const twice = font.readUInt16BE(segments + 6);
  function glyphOf(code: number): number {
    const ends = segments + 14;
    let at = 0;
    // Segments are sorted by their last code, and the final one ends at 0xffff, so the search
    // always stops.
    while (font.readUInt16BE(ends + at) < code) at += 2;
    const start = font.readUInt16BE(ends + 2 + twice + at);
    const delta = font.readUInt16BE(ends + 2 + 2 * twice + at);
    const ranges = ends + 2 + 3 * twice + at;
    const range = font.readUInt16BE(ranges);
    // The letter lies in a gap between two segments; glyph 0 stands for a missing one.
    if (code < start) return 0;
    // The mask makes a negative delta work though it is read as unsigned: code 65 with delta 65508
    // gives 65573, and so glyph 37.
    return ((range === 0 ? code : font.readUInt16BE(ranges + range + 2 * (code - start))) + delta) & 0xffff;
  }

  const widths = Object.fromEntries(
    [...LETTERS].map((letter) => {
      const glyph = glyphOf(letter.codePointAt(0) ?? 0);
      // Each entry has 4 bytes, the width first. With 3 measured glyphs, glyph 10 takes entry 2.
      return [letter, font.readUInt16BE(hmtx + 4 * Math.min(glyph, measured - 1))];
    }),
  );
  return { unitsPerEm: font.readUInt16BE(table('head') + 18), fallback: Math.max(...Object.values(widths)), widths };
}

const text = JSON.stringify(Object.fromEntries(FACES.map((face) => [face, widthsOf(face)])), null, 2);
writeFileSync(
  TARGET,
  `// Written by tools/faceWidths.ts

/** How wide each letter is, in the units of its font. Letters that aren't here count as the widest. */
export const FACE_WIDTHS: Readonly<Record<string, FaceWidths>> = ${text};

export type FaceWidths = { unitsPerEm: number; fallback: number; widths: Readonly<Record<string, number>> };
`,
);
