import { notThereYet } from '@/games/notThereYet';

/** Answers the new game's id. */
export const startMostLikely = (_circleId: string, _deck: string): Promise<string> => notThereYet();

/** The user's own yes or no to the spicy deck. */
export const setMlSpicy = (_circleId: string, _on: boolean): Promise<void> => notThereYet();

/** Who has said yes to the spicy deck. */
export const mlSpicyPeople = (_circleId: string): Promise<string[]> => notThereYet();
