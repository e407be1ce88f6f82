/** Somebody who plays, or could: the id gives the colour, the name the letter. */
export type GamePerson = { userId: string; name: string };
