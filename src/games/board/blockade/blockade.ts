import { notThereYet } from '@/games/notThereYet';

type BlockadeChoice = { four: boolean; walls: number; timed: boolean };

/** Answers the new game's id. */
export const startBlockade = (_roomId: string, _choice: BlockadeChoice): Promise<string> => notThereYet();
