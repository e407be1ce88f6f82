/** A browser's player sends none of its own: it would get the whole video before it begins. */
export const playersSendHeaders: boolean = false;
