import { notThereYet } from '@/games/notThereYet';

/** By number, counted from 1. */
export const SC_GENRES = ['Nollywood drama', 'Horror', 'Romance', 'Heist'] as const;

/** The most characters in a line. */
export const SC_MAX = 140;

/** Answers the new game's id. */
export const startStoryChain = (_circleId: string, _genre: number, _line: string): Promise<string> => notThereYet();
