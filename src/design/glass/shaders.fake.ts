/*
 * Draws shaders into memory and makes the uniforms that they ask for. `drawnByPhone` builds the
 * effect, matches the uniforms to it by name and answers raw bytes; the other functions fill those
 * uniforms from the looks and constants of the design, for a given time where something moves.
 * `clearPane` starts from `ground`, so that a pane and the ground behind it can be compared.
 */
import type { CanvasKit } from 'canvaskit-wasm';
import { dev2Palette } from '@/design/tokens/dev2Palette';
import type { Uniforms } from '@/platform/pictures/skia.types';
import { ENERGY } from './energy';
import { glassLook, lobbyGround } from './groundColours';
import { GROUND } from './groundShader';
import { hexToRgb } from './hexToRgb';
import { LIQUID, type PrismGeometry, SHAPE, liquidGeometry } from './prism';
import { shaderColour } from './shaderColour';
import { skinLook } from './skinLook';

/** Draws a shader with the phone's engine, without a GPU. Answers the red, green, blue and alpha of every pixel. */
export function drawnByPhone(kit: CanvasKit, source: string, uniforms: Uniforms, width: number, height: number) {
  const effect = kit.RuntimeEffect.Make(source, (error) => {
    throw new Error(error);
  });
  const surface = kit.MakeSurface(width, height);
  if (!effect || !surface) throw new Error('The engine draws nothing');
  const names = Array.from({ length: effect.getUniformCount() }, (_, i) => effect.getUniformName(i));
  // Values that the shader doesn't declare, such as `still` from `GROUND`, are passed over. A
  // missing one has to stop the drawing here, or the fallback below would quietly draw it as 0.
  const missing = names.filter((name) => !(name in uniforms));
  if (missing.length > 0) throw new Error(`Nobody gives ${missing.join(' and ')}`);
  const paint = new kit.Paint();
  // The engine takes one flat list of floats in the order of the names, so `res: [120, 80]` fills
  // two places and `time` one. An array of the wrong length would shift whatever follows it.
  paint.setShader(effect.makeShader(names.flatMap((name) => uniforms[name] ?? 0)));
  surface.getCanvas().drawPaint(paint);
  const info = { width, height, colorType: kit.ColorType.RGBA_8888, alphaType: kit.AlphaType.Premul };
  return Array.from(surface.makeImageSnapshot().readPixels(0, 0, { ...info, colorSpace: kit.ColorSpace.SRGB }) ?? []);
}

export const night = dev2Palette('dark', 'plum');
export const [width, height] = [120, 80];

/** Its upper corners are round, the lower ones sharp. */
export function skin() {
  const look = skinLook(night);
  const colours = { body: shaderColour(look.body), tint: shaderColour(look.tint), line: shaderColour(look.line) };
  // The radii stand in the order of `cornerBox`: bottom right, top right, bottom left, top left.
  // The colours come after `look` to replace its strings with numbers.
  return { ...look, ...colours, size: [width, height], radii: [0, 20, 0, 20] };
}

export function ground(time: number) {
  const { page, glowA, glowB, stripe, shade } = lobbyGround(night);
  // The lobby's own `fade` is 0; a half brings the shade of the lower part into the picture as
  // well.
  return {
    ...GROUND,
    time,
    res: [width, height],
    page: shaderColour(page),
    glowA: shaderColour(glowA),
    glowB: shaderColour(glowB),
    stripe: shaderColour(stripe),
    shade: shaderColour(shade),
    fade: 0.5,
  };
}

/** Glass that leaves the ground behind it as it is. */
export function clearPane(time: number) {
  const { tint, line } = glassLook(false);
  // A `warp` of 0 cancels the noise whatever `grain` is. Only `line` still colours the pane, and
  // only within a pixel of its outline.
  return {
    ...ground(time),
    deepen: 0,
    tintTop: 0,
    tintBottom: 0,
    edgeHigh: 0,
    edgeLow: 0,
    sheen: 0,
    blur: 0,
    warp: 0,
    grain: 0.03,
    tint: shaderColour(tint),
    line: shaderColour(line),
    origin: [50, 30],
    size: [40, 30],
    radius: 8,
  };
}

export const ring = liquidGeometry(54);

/**
 * White light without tint, twist or highlight: 1.2 + 0.15 is cut to 1, so the middle of a band is
 * fully lit at whatever angle.
 */
export const prism = (geo: PrismGeometry, time: number) => ({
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

const { stray, strand, gain, smoke, bloom, period } = ENERGY;

export const energy = (time: number) => ({
  stray,
  strand,
  gain,
  smoke,
  bloom,
  period,
  time,
  rimAt: ENERGY.rim,
  haloGain: ENERGY.halo,
  radius: 27,
  res: [86, 86],
  tint: hexToRgb('#E8B8E5'),
  core: hexToRgb('#7A3B78'),
});
