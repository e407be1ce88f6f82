import { notThereYet } from '@/games/notThereYet';

type HotColdChoice = { meHides: boolean; /** In metres. */ radius: number };

/** Where the phone is, and how many of the room are near. */
export type HcHere = { label: string | null; inside: (radius: number) => number };

/** Answers the new game's id. */
export const startHotCold = (_roomId: string, _choice: HotColdChoice): Promise<string> => notThereYet();

/** Whether the app may know where the phone is; asks where the system still allows it. */
export const askForLocation = async (): Promise<boolean> => false;

/** Null when the app may not know where the phone is. */
export const hereNow = async (_roomId: string, _myMemberId: string): Promise<HcHere | null> => null;

/** Remembers, until the app closes, that the user shares their place in this game. */
export function giveHcConsent(_gameId: string): void {}
