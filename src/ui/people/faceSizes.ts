/** The widths that faces come in, with what goes with each. */
export const faceSizes = {
  30: { height: 34, ringWidth: 2.5, letterSize: 11 },
  34: { height: 38, ringWidth: 2.5, letterSize: 13 },
  36: { height: 41, ringWidth: 2.5, letterSize: 14 },
  40: { height: 45, ringWidth: 2.5, letterSize: 15 },
  52: { height: 59, ringWidth: 2.5, letterSize: 20 },
  80: { height: 90, ringWidth: 4, letterSize: 30 },
} as const;

export type FaceSize = keyof typeof faceSizes;
