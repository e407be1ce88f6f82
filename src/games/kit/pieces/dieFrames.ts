/** A throw lies in one sheet, row by row from the upper left. */
export const DIE_THROW_FRAMES = 72;
export const DIE_THROW_COLS = 9;
export const DIE_THROW_ROWS = 8;
/** 30 frames a second. */
export const DIE_THROW_MS = 2400;
/** When the die first hits the table: frame 35. */
export const DIE_IMPACT_MS = 1167;
/** The side of a frame, and of the picture at rest, in sides of the die's box. */
export const DIE_SPRITE_SCALE = 2.67;
