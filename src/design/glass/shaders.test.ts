import type { CanvasKit } from 'canvaskit-wasm';
import init from 'canvaskit-wasm/bin/full/canvaskit';
import { beforeAll, expect, it } from 'vitest';
import { dev2Palette } from '@/design/tokens/dev2Palette';
import type { Uniforms } from '@/platform/skia.types';
import { ENERGY, ENERGY_SKSL } from './energy';
import { glassLook, lobbyGround } from './groundColours';
import { GROUND, GROUND_SKSL, PANE_SKSL } from './groundShader';
import { hexToRgb } from './hexToRgb';
import {
  LIQUID,
  SHAPE,
  edgeGeometry,
  hexGeometry,
  highlightAt,
  liquidGeometry,
  outlineDistance,
  wobbleAt,
} from './prism';
import { LIQUID_SKSL } from './prismShader';
import { shaderColour } from './shaderColour';
import { skinLook, skinOver } from './skinLook';
import { SKIN_SKSL } from './skinShader';

// The phone's engine, drawing without a GPU.
let kit: CanvasKit;
beforeAll(async () => void (kit = await init()));

/** Draws a shader, and answers the colour of a pixel, from 0 to 255. */
function drawn(source: string, uniforms: Uniforms, width: number, height: number) {
  const effect = kit.RuntimeEffect.Make(source, (error) => expect.fail(error));
  const surface = kit.MakeSurface(width, height);
  if (!effect || !surface) throw new Error('The engine draws nothing');
  const names = Array.from({ length: effect.getUniformCount() }, (_, i) => effect.getUniformName(i));
  expect(names.filter((name) => !(name in uniforms))).toEqual([]);
  const paint = new kit.Paint();
  paint.setShader(effect.makeShader(names.flatMap((name) => uniforms[name] ?? 0)));
  surface.getCanvas().drawPaint(paint);
  const info = { width, height, colorType: kit.ColorType.RGBA_8888, alphaType: kit.AlphaType.Premul };
  const pixels = surface.makeImageSnapshot().readPixels(0, 0, { ...info, colorSpace: kit.ColorSpace.SRGB });
  return (x: number, y: number) => Array.from(pixels?.subarray((y * width + x) * 4, (y * width + x) * 4 + 4) ?? []);
}

const night = dev2Palette('dark', 'plum');
const [width, height] = [120, 80];

const colours = lobbyGround(night);
const ground = (time: number) => ({
  ...GROUND,
  time,
  res: [width, height],
  page: shaderColour(colours.page),
  glowA: shaderColour(colours.glowA),
  glowB: shaderColour(colours.glowB),
  stripe: shaderColour(colours.stripe),
  shade: shaderColour(colours.shade),
  fade: 0.5,
});

it('rounds the corners of a skin one by one, and stays between its two shades over black', () => {
  const look = skinLook(night);
  const skin = { ...look, body: shaderColour(look.body), tint: shaderColour(look.tint), line: shaderColour(look.line) };
  const at = drawn(SKIN_SKSL, { ...skin, size: [width, height], radii: [0, 20, 0, 20] }, width, height);
  const opacity = (x: number, y: number) => at(x, y)[3] ?? 0;
  expect([opacity(1, 1), opacity(118, 1)]).toEqual([0, 0]);
  expect(Math.min(opacity(1, 78), opacity(118, 78))).toBeGreaterThan(90);
  const [darkest, brightest] = skinOver('#000', { ...look, tintBottom: look.tintBottom - look.frost });
  const [red = 0] = at(60, 40);
  expect(red).toBeGreaterThanOrEqual(Math.floor(darkest.r));
  expect(red).toBeLessThanOrEqual(Math.ceil(brightest.r));
});

it('shows through a clear pane the very ground that lies behind it', () => {
  const { tint, line } = glassLook(false);
  const clear = {
    deepen: 0,
    tintTop: 0,
    tintBottom: 0,
    edgeHigh: 0,
    edgeLow: 0,
    sheen: 0,
    blur: 0,
    warp: 0,
    grain: 0.03,
  };
  const pane = {
    ...clear,
    tint: shaderColour(tint),
    line: shaderColour(line),
    origin: [50, 30],
    size: [40, 30],
    radius: 8,
  };
  const behind = drawn(GROUND_SKSL, ground(3), width, height);
  const through = drawn(PANE_SKSL, { ...ground(3), ...pane }, 40, 30);
  for (const [x, y] of [
    [5, 15],
    [20, 10],
    [33, 22],
  ] as const)
    expect(through(x, y)).toEqual(behind(50 + x, 30 + y));
  expect(through(0, 0)).toEqual([0, 0, 0, 0]);
});

const prism = (geo: ReturnType<typeof liquidGeometry>, time: number) => ({
  res: [geo.width, geo.height],
  shape: SHAPE[geo.shape],
  halfSize: [geo.halfX, geo.halfY],
  corner: geo.corner,
  thick: geo.thickness,
  wob: geo.wobble,
  glow: geo.glow,
  twistAmt: 0,
  time,
  period: LIQUID.period,
  hlCentre: LIQUID.highlightCentre,
  hlSwing: LIQUID.highlightSwing,
  warm: [1, 1, 1],
  cool: [1, 1, 1],
  rose: [1, 1, 1],
  spec: [0, 0, 0],
  tint: [0, 0, 0, 0],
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
      const [dx, dy] = [x + 0.5 - geo.width / 2, y + 0.5 - geo.height / 2];
      const d = outlineDistance(geo, dx, dy) - geo.wobble * wobbleAt(Math.atan2(dy, dx), 1);
      const green = at(x, y)[1] ?? 0;
      if (Math.abs(d) < 0.3) lit += Number(green > 200);
      if (d < -4) dark = Math.max(dark, green);
    }
  }
  expect(lit).toBeGreaterThan(50);
  expect(dark).toBe(0);
});

it('turns the highlight to where it is said to be', () => {
  const geo = liquidGeometry(80);
  const dark = { ...prism(geo, 2), warm: [0, 0, 0], cool: [0, 0, 0], rose: [0, 0, 0], spec: [1, 1, 1] };
  const at = drawn(LIQUID_SKSL, dark, geo.width, geo.height);
  const on = (angle: number) =>
    at(Math.floor(geo.width / 2 + 40 * Math.cos(angle)), Math.floor(geo.height / 2 + 40 * Math.sin(angle)))[1] ?? 0;
  expect(on(highlightAt(2))).toBeGreaterThan(200);
  expect(on(highlightAt(2) + Math.PI)).toBeLessThan(60);
});

it('closes every loop without a jump', () => {
  const { stray, strand, gain, smoke, bloom } = ENERGY;
  const rim = {
    stray,
    strand,
    gain,
    smoke,
    bloom,
    rimAt: ENERGY.rim,
    haloGain: ENERGY.halo,
    radius: 27,
    res: [86, 86],
  };
  const energy = { ...rim, period: ENERGY.period, tint: hexToRgb('#E8B8E5'), core: hexToRgb('#7A3B78') };
  const ring = liquidGeometry(54);
  const loops: [string, (time: number) => Uniforms, number][] = [
    [GROUND_SKSL, ground, GROUND.period],
    [ENERGY_SKSL, (time) => ({ ...energy, time }), ENERGY.period],
    [LIQUID_SKSL, (time) => prism(ring, time), LIQUID.period],
  ];
  for (const [source, uniforms, period] of loops) {
    const [start, later, end] = [0, period / 3, period].map((time) => {
      const at = drawn(source, uniforms(time), 86, 80);
      return Array.from({ length: 80 }, (_, i) => at(i, i)).flat();
    });
    expect(later).not.toEqual(start);
    end?.forEach((channel, i) => expect(Math.abs(channel - (start?.[i] ?? 0))).toBeLessThanOrEqual(2));
  }
});
