/** An outline in the form of an SVG path, moved by a matrix in the order of a browser's DOMMatrix. */
export type Outline = { d: string; at: readonly [a: number, b: number, c: number, d: number, e: number, f: number] };

/** Thin lines in colours that run from the top left to the bottom right. It fills its parent. */
export type GradientLinesProps = {
  outlines: readonly Outline[];
  /** Where all outlines are drawn once more, from these points. */
  origins: readonly (readonly [x: number, y: number])[];
  /** In dp, both above 0. */
  width: number;
  height: number;
  lineWidth: number;
  /** Both opaque. A change of them alone costs little. */
  colours: readonly [from: string, to: string];
};
