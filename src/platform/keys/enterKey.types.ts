/** What lets the enter key open a link, within a text or as a block. */
export type EnterKey = object;
