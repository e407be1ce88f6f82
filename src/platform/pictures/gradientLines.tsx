/*
 * Strokes all lines as a single Skia path under a single gradient. The outlines are joined first,
 * each moved by its own matrix, and the joined path is then copied to each origin. As the gradient
 * spans the full width and height, the colours run on across the copies and don't start anew in
 * each.
 */
import { StyleSheet } from 'react-native';
import type { GradientLinesProps } from './gradientLines.types';

/** Loaded with the first lines, so that screens without any start sooner. */
const library = (): typeof import('@shopify/react-native-skia') => require('@shopify/react-native-skia');

export function GradientLines({ outlines, origins, width, height, lineWidth, colours }: GradientLinesProps) {
  const { Canvas, LinearGradient, Path, vec } = library();
  return (
    <Canvas style={StyleSheet.absoluteFill} pointerEvents="none">
      <Path
        path={everywhere(together(outlines), origins)}
        style="stroke"
        strokeWidth={lineWidth}
        strokeCap="round"
        strokeJoin="round"
      >
        <LinearGradient start={vec(0, 0)} end={vec(width, height)} colors={[...colours]} />
      </Path>
    </Canvas>
  );
}

function together(outlines: GradientLinesProps['outlines']) {
  const { Skia } = library();
  const all = Skia.PathBuilder.Make();
  for (const { d, at } of outlines) {
    const path = Skia.Path.MakeFromSVGString(d);
    // Skia gives null for a path it can't parse, and that outline is left out. Its matrix is
    // written row by row, while `at` goes by columns: [0, 1, -1, 0, 10, 10] becomes the rows 0 -1
    // 10, 1 0 10 and 0 0 1.
    if (path) all.addPath(path, Skia.Matrix([at[0], at[2], at[4], at[1], at[3], at[5], 0, 0, 1]));
  }
  return all.detach();
}

function everywhere(path: ReturnType<typeof together>, origins: GradientLinesProps['origins']) {
  const { Skia } = library();
  const all = Skia.PathBuilder.Make();
  // Only moves the path, by x and y.
  for (const [x, y] of origins) all.addPath(path, Skia.Matrix([1, 0, x, 0, 1, y, 0, 0, 1]));
  return all.detach();
}
