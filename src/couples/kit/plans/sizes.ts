/** Sizes that the couple's screens share beside the usual steps. */
export const roomType = {
  title18: { fontSize: 18 },
  name28: { fontSize: 28, lineHeight: 32 },
  head32: { fontSize: 32, lineHeight: 36 },
  field14: { fontSize: 14 },
} as const;

export const roomSpace = { g3: 3, g20: 20, g22: 22, g40: 40 } as const;

export const memoryTile = { tall: 150, short: 110, day: 80, glyph: 26 } as const;
