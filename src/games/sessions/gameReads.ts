import type { CircleGame, CoupleGame } from '@/backend/models/game';

// There are no games until the app has them.

const nothing = () => {};

export async function readGame(_gameId: string): Promise<CoupleGame | null> {
  return null;
}

export async function readCircleGame(_gameId: string): Promise<CircleGame | null> {
  return null;
}

/** Tells of each change to a couple's game until the answer is called. */
export const onGame = (_gameId: string, _onChange: (game: CoupleGame) => void): (() => void) => nothing;

export const onCircleGame = (_gameId: string, _onChange: (game: CircleGame) => void): (() => void) => nothing;
