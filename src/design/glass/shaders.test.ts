/*
 * Checks the pixels that the shaders draw. `beforeAll` loads the engine into `kit`, which `drawn`
 * needs; `drawn` makes one picture and answers a reader for it, so a test can draw once and look
 * in many places. Some tests hold a picture against plain code that states the same thing, such as
 * `outlineDistance` or `highlightAt`; others hold two pictures against each other, a pane against
 * its ground or the end of a loop against its start.
 */
import type { CanvasKit } from 'canvaskit-wasm';
import init from 'canvaskit-wasm/bin/full/canvaskit';
import { beforeAll, expect, it } from 'vitest';
import type { Uniforms } from '@/platform/pictures/skia.types';
import { ENERGY, ENERGY_SKSL } from './energy';
import { GROUND, GROUND_SKSL, PANE_SKSL } from './groundShader';
import { LIQUID, edgeGeometry, hexGeometry, highlightAt, liquidGeometry, outlineDistance, wobbleAt } from './prism';
import { LIQUID_SKSL } from './prismShader';
import { clearPane, drawnByPhone, energy, ground, height, night, prism, ring, skin, width } from './shaders.fake';
import { skinLook, skinOver } from './skinLook';
import { SKIN_SKSL } from './skinShader';

// The phone's engine, drawing without a GPU.
let kit: CanvasKit;
beforeAll(async () => void (kit = await init()));

/** Draws a shader, and answers the colour of a pixel, from 0 to 255. */
function drawn(source: string, uniforms: Uniforms, width: number, height: number) {
  const pixels = drawnByPhone(kit, source, uniforms, width, height);
  // Four bytes a pixel, row by row: in a picture 40 wide, pixel (5, 15) starts at (15 * 40 + 5) *
  // 4 = 2420.
  return (x: number, y: number) => pixels.slice((y * width + x) * 4, (y * width + x) * 4 + 4);
}

it('rounds the corners of a skin one by one, and stays between its two shades over black', () => {
  const at = drawn(SKIN_SKSL, skin(), width, height);
  const opacity = (x: number, y: number) => at(x, y)[3] ?? 0;
  expect([opacity(1, 1), opacity(118, 1)]).toEqual([0, 0]);
  expect(Math.min(opacity(1, 78), opacity(118, 78))).toBeGreaterThan(90);
  const look = skinLook(night);
  const [darkest, brightest] = skinOver('#000', { ...look, tintBottom: look.tintBottom - look.frost });
  const [red = 0] = at(60, 40);
  // The engine answers whole bytes while `skinOver` can answer fractions, so the bounds are
  // rounded outwards.
  expect(red).toBeGreaterThanOrEqual(Math.floor(darkest.r));
  expect(red).toBeLessThanOrEqual(Math.ceil(brightest.r));
});

it('shows through a clear pane the very ground that lies behind it', () => {
  const behind = drawn(GROUND_SKSL, ground(3), width, height);
  const through = drawn(PANE_SKSL, clearPane(3), 40, 30);
  // The pane starts at (50, 30), so its pixel (5, 15) lies over (55, 45) of the ground. The points
  // keep away from the outline, where the pane's line is drawn.
  for (const [x, y] of [
    [5, 15],
    [20, 10],
    [33, 22],
  ] as const)
    expect(through(x, y)).toEqual(behind(50 + x, 30 + y));
  expect(through(0, 0)).toEqual([0, 0, 0, 0]);
});

it.each([
  ['ring', liquidGeometry(80)],
  ['hexagon', hexGeometry(80, 90, 4)],
  ['rectangle', edgeGeometry(90, 60, 18, 4)],
])('draws the light of a %s where the outline is said to be', (_name, geo) => {
  const at = drawn(LIQUID_SKSL, prism(geo, 1), geo.width, geo.height);
  let lit = 0;
  let dark = 0;
  for (let y = 0; y < geo.height; y++) {
    for (let x = 0; x < geo.width; x++) {
      // The shader is asked about the middle of a pixel, hence the half.
      const [dx, dy] = [x + 0.5 - geo.width / 2, y + 0.5 - geo.height / 2];
      const d = outlineDistance(geo, dx, dy) - geo.wobble * wobbleAt(Math.atan2(dy, dx), 1);
      // Green is the middle band and lies on the outline itself; red and blue are moved off it by
      // 0.28 of the thickness.
      const green = at(x, y)[1] ?? 0;
      if (Math.abs(d) < 0.3) lit += Number(green > 200);
      // All three shapes are 4 thick, so a band ends at most 2.2 + 0.5 = 2.7 from the outline, and
      // the glow lies only outside. Deeper than 4 inside, nothing may be lit.
      if (d < -4) dark = Math.max(dark, green);
    }
  }
  expect(lit).toBeGreaterThan(50);
  expect(dark).toBe(0);
});

it('turns the highlight to where it is said to be', () => {
  const geo = liquidGeometry(80);
  // Only the highlight is white. The 0.15 that the shader adds to each band stays, about 38 of
  // 255, which is why the far side is held under 60 and not to 0.
  const dark = { ...prism(geo, 2), warm: [0, 0, 0], cool: [0, 0, 0], rose: [0, 0, 0], spec: [1, 1, 1] };
  const at = drawn(LIQUID_SKSL, dark, geo.width, geo.height);
  const on = (angle: number) =>
    at(Math.floor(geo.width / 2 + 40 * Math.cos(angle)), Math.floor(geo.height / 2 + 40 * Math.sin(angle)))[1] ?? 0;
  expect(on(highlightAt(2))).toBeGreaterThan(200);
  expect(on(highlightAt(2) + Math.PI)).toBeLessThan(60);
});

it('closes every loop without a jump', () => {
  const loops: [string, (time: number) => Uniforms, number][] = [
    [GROUND_SKSL, ground, GROUND.period],
    [ENERGY_SKSL, energy, ENERGY.period],
    [LIQUID_SKSL, (time) => prism(ring, time), LIQUID.period],
  ];
  for (const [source, uniforms, period] of loops) {
    const [start, later, end] = [0, period / 3, period].map((time) => {
      // The end is drawn with the full period as its time, not wrapped to 0, so the shader itself
      // has to close the loop.
      const at = drawn(source, uniforms(time), 86, 80);
      return Array.from({ length: 80 }, (_, i) => at(i, i)).flat();
    });
    // Without this a shader that stands still would pass.
    expect(later).not.toEqual(start);
    end?.forEach((channel, i) => expect(Math.abs(channel - (start?.[i] ?? 0))).toBeLessThanOrEqual(2));
  }
});
