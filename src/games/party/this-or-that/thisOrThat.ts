import { notThereYet } from '@/games/notThereYet';

/** Answers the new game's id. */
export const startThisOrThat = (_roomId: string, _topic: string): Promise<string> => notThereYet();
