/*
 * Measures the contrast of text and drawings on the grounds the app puts behind them: chat tiles,
 * auras, the call panel, the Ayo board and the moment gradients. Translucent layers are first
 * flattened into the solid colour that results, and only that is compared with the ink. A change
 * to an opacity or a colour in the tokens can therefore fail here though no text colour was
 * touched.
 */
import { describe, expect, it } from 'vitest';
import { ACCENTS, accents } from './accents';
import { alpha } from './colourMaths';
import type { Theme } from './colours';
import { composite, contrastRatio, WCAG_BODY, WCAG_UI } from './contrast';
import { WOOD } from './drawnObjects';
import { accentNeighbours, aura, auraHues, callPanel, doodle, doodleDrift } from './grounds';
import { MOMENT_GROUNDS } from './momentGrounds';
import { paletteFor, palettes } from './palette';
import { roomInk } from './rooms';

/** What the eye sees where a colour lies over a ground at this opacity. */
function over(ground: string, colour: string, opacity: number) {
  // The result is solid again, so it can serve as the ground of another layer, as the auras do
  // under the call panel.
  const { r, g, b } = composite(alpha(colour, opacity), ground);
  return `rgb(${r},${g},${b})`;
}

const themes: Theme[] = ['light', 'dark'];

describe.each(themes)('text on a %s chat ground', (theme) => {
  it.each(ACCENTS)('stays readable over drawings in %s, which stay faint', (accent) => {
    const plain = paletteFor(theme, accent, accent);
    for (const palette of [plain, { ...plain, ...roomInk(accent, theme) }]) {
      const page = palette['bg.page'];
      const line = over(page, palette.gold, doodle[theme].opacity);
      expect(contrastRatio(palette['text.faint'], line)).toBeGreaterThanOrEqual(WCAG_BODY);
      // The upper limit keeps the drawings from competing with the text; the check before it only
      // guards the text.
      expect(contrastRatio(line, page)).toBeLessThan(1.25);

      // The drifting colour passes through the accent and both its neighbours. Light and dark
      // bases are tried in either theme, which makes six shades for each palette.
      for (const shade of [accent, ...accentNeighbours(accent)].flatMap((key) => [
        accents[key].light,
        accents[key].dark,
      ])) {
        const drifting = over(page, shade.base, doodleDrift.strength[theme]);
        for (const ink of ['text.primary', 'text.muted', 'text.faint'] as const) {
          expect(contrastRatio(palette[ink], drifting)).toBeGreaterThanOrEqual(WCAG_BODY);
        }
      }
    }
  });
});

it('keeps words on the call panel readable over a white picture and over every aura', () => {
  const page = palettes.dark['bg.page'];
  // Three hues for each of nine accents give 27 grounds, each at the aura's greatest opacity.
  const auras = ACCENTS.flatMap(auraHues).map((hue) => over(page, hue, aura.strength));
  for (const behind of ['#FFFFFF', ...auras]) {
    // Here the page colour is the upper layer. At 0.7 it lets 30% of the picture through, so white
    // behind it adds about 77 to each channel, the hardest case for light words.
    const panel = over(behind, page, callPanel.opacity);
    expect(contrastRatio(palettes.dark['ink.on'], panel)).toBeGreaterThanOrEqual(WCAG_BODY);
  }
  for (const ground of auras) {
    // These inks stand on the aura itself, without a panel to darken it.
    const inks = [palettes.dark['ink.on'], palettes.dark['ink.on.muted'], palettes.dark.rust];
    for (const ink of [...inks, ...ACCENTS.map((key) => accents[key].dark.base)]) {
      expect(contrastRatio(ink, ground)).toBeGreaterThanOrEqual(WCAG_BODY);
    }
  }
});

it.each(themes)('tells seeds, counts and pits apart on the %s board', (theme) => {
  const { board, pit, seed, ink } = WOOD[theme];
  expect(contrastRatio(seed, pit)).toBeGreaterThanOrEqual(WCAG_UI);
  expect(contrastRatio(ink, pit)).toBeGreaterThanOrEqual(WCAG_UI);
  // Pit and board are two surfaces, not text, so a lower limit of their own applies.
  expect(contrastRatio(pit, board)).toBeGreaterThan(1.5);
});

it.each(MOMENT_GROUNDS)('keeps white words readable on the moment ground $label', ({ from, to }) => {
  // White is measured at both ends of the gradient, so neither colour can be lightened unnoticed.
  expect(contrastRatio('#FFFFFF', from)).toBeGreaterThanOrEqual(WCAG_BODY);
  expect(contrastRatio('#FFFFFF', to)).toBeGreaterThanOrEqual(WCAG_BODY);
});
