import board from '../../../../assets/images/games/3d/ayo-board.webp';
import seed1 from '../../../../assets/images/games/3d/ayo-seed-1.webp';
import seed2 from '../../../../assets/images/games/3d/ayo-seed-2.webp';
import seed3 from '../../../../assets/images/games/3d/ayo-seed-3.webp';
import seed4 from '../../../../assets/images/games/3d/ayo-seed-4.webp';
import seed5 from '../../../../assets/images/games/3d/ayo-seed-5.webp';
import seed6 from '../../../../assets/images/games/3d/ayo-seed-6.webp';
import seed7 from '../../../../assets/images/games/3d/ayo-seed-7.webp';
import seed8 from '../../../../assets/images/games/3d/ayo-seed-8.webp';

export const AYO_BOARD = board;
/** By a spot's `variant`. */
export const AYO_SEEDS = [seed1, seed2, seed3, seed4, seed5, seed6, seed7, seed8];
/** The side of a seed's picture, in sizes of the seed: its shadow needs room. */
export const SEED_SPRITE_SCALE = 1.45;
