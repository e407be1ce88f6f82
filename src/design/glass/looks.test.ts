/*
 * Pins the numbers behind the looks of glass: opacities, colours flattened over a ground, loop
 * times, canvas sizes and corner radii. Nothing is drawn here; the tests call plain functions and
 * compare their answers with values written out by hand, and share the light and the dark palette
 * as `day` and `night`. A changed constant, such as `LIQUID.glowReach`, can therefore show up as a
 * wrong size further down.
 */
import { expect, it } from 'vitest';
import { dev2Palette } from '@/design/tokens/dev2Palette';
import { energyTime } from './energy';
import { glassGrounds, glassLook, lobbyGround } from './groundColours';
import { groundTick } from './groundShader';
import { edgeGeometry, hexGeometry, liquidGeometry, nextTime } from './prism';
import { fittingRadii } from './radii';
import { skinLook, skinOver } from './skinLook';

const [day, night] = [dev2Palette('light', 'plum'), dev2Palette('dark', 'plum')];

it('gives bars and sheets more body where nothing is blurred, and cards none', () => {
  const bodies = (['card', 'bar', 'sheet'] as const).map((body) =>
    [true, false].map((blurred) => Number(/([\d.]+)\)$/.exec(skinLook(night, body, blurred).body)?.[1]).toFixed(2)),
  );
  expect(bodies).toEqual([
    ['0.40', '0.40'],
    ['0.55', '0.70'],
    ['0.82', '0.94'],
  ]);
  expect(skinLook(day, 'sheet', true, '#F7F3F6').body).toBe('rgba(247,243,246,0.82)');
});

it('flattens a skin over its ground, and refuses a colour that it cannot read', () => {
  const [low, high] = skinOver('#000000', skinLook(day));
  expect([low.r, high.r].map(Math.round)).toEqual([138, 172]);
  expect(() => skinOver('puce', skinLook(day))).toThrow('cannot parse colour "puce"');
});

it('tells the plainest and the brightest ground behind a pane, in both of its lights', () => {
  const look = glassLook(true, 0.9);
  expect(look.tintTop).toBe(0.5); // the light look has one tint
  // `glassGrounds` answers plain top, plain bottom, bright top, bright bottom, and the names here
  // rest on that order.
  const [plainTop, plainLow, brightTop, brightLow] = glassGrounds(lobbyGround(day), look).map(({ g }) => g);
  expect([plainTop, plainLow]).toEqual([255, 255]);
  expect(brightTop).toBeGreaterThan(brightLow ?? 255);
});

it('counts the time of each loop round and round', () => {
  // 23.9 s and 200 ms make 24.1, which wraps at 24 to 0.1. A negative step, as below, counts as
  // none.
  expect(groundTick(23.9, 200)).toBeCloseTo(0.1);
  expect(groundTick(5, -40)).toBe(5);
  expect(energyTime(9.5, 500)).toBe(0);
  expect(nextTime(1, 16)).toBeCloseTo(1.016);
});

it('leaves room for the light around each shape', () => {
  // Wobble 0.86, half the thickness 1.25 and 2.6 times the glow of 6.48 make 18.96, so the margin
  // is 19 and the canvas 54 + 38 = 92.
  expect(liquidGeometry(54)).toMatchObject({ thickness: 2.5, width: 92, left: -19 });
  expect(hexGeometry(46, 52, 2.5)).toMatchObject({ width: 74, height: 80, top: -14 });
  expect(edgeGeometry(80, 40, 18)).toMatchObject({ corner: 18, glow: 4, width: 104, height: 64, left: -12 });
  expect([99, -3].map((radius) => edgeGeometry(80, 40, radius).corner)).toEqual([20, 0]);
});

it.each([
  [
    [999, 999, 999, 999],
    [20, 20, 20, 20],
  ],
  [
    [28, 28, 0, 0],
    [28, 28, 0, 0],
  ],
  [
    [Number.NaN, -4, 8, 8],
    [0, 0, 8, 8],
  ],
] as const)('fits the radii %j into a box as a view does', (radii, fitting) => {
  // Two radii of 999 on the side of 40 give a share of 40 / 1998, which brings each down to 20.
  const fitted = fittingRadii(radii, 100, 40);
  fitting.forEach((radius, i) => expect(fitted[i]).toBeCloseTo(radius));
});
