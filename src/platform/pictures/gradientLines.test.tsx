/*
 * Draws one line, turned by its matrix and repeated at two origins, and reads single pixels back
 * to see where colour has landed.
 */
import { View } from 'react-native';
import { afterEach, expect, it } from 'vitest';
import { show } from '@/testing/stage';
import { GradientLines } from './gradientLines';
import type { Outline } from './gradientLines.types';

const size = { width: 100, height: 100 };
/**
 * The start 0 0 goes to 10 10, and the end 20 0 goes to 10 30.
 */
const outlines: Outline[] = [{ d: 'M0 0 H20', at: [0, 1, -1, 0, 10, 10] }]; // turned, it leads down from 10 10
const origins = [
  [0, 0],
  [50, 0],
] as const;

let release = () => {};
afterEach(() => release());

/** Red, green, blue and opacity at a point. */
const at = (x: number, y: number) => {
  const canvas = document.querySelector('canvas');
  // The canvas counts in device pixels: at a density of 2, the point 10 20 is read at 20 40.
  const density = window.devicePixelRatio;
  return [...(canvas?.getContext('2d')?.getImageData(x * density, y * density, 1, 1).data ?? [])];
};

/**
 * The same colour at both ends makes the gradient flat, so the pixels can be compared exactly.
 */
const draw = (colour: string) =>
  show(
    <View style={size}>
      <GradientLines {...size} outlines={outlines} origins={origins} lineWidth={4} colours={[colour, colour]} />
    </View>,
  );

it('draws its lines at each origin, and colours nothing else', async () => {
  release = draw('rgb(255, 0, 0)');
  await expect.poll(() => at(10, 20)).toEqual([255, 0, 0, 255]);
  // 60 is the same line moved by 50, 35 lies between the two, and 40 is below the end at 30 and
  // its round cap.
  expect([at(60, 20), at(35, 20), at(10, 40)]).toEqual([
    [255, 0, 0, 255],
    [0, 0, 0, 0],
    [0, 0, 0, 0],
  ]);
});
