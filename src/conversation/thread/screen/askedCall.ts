import { createContext, type Dispatch, type SetStateAction } from 'react';

export type CallKind = 'audio' | 'video';

/**
 * The call that somebody asked for before it was known who is there: it begins once it is. A chat's head stands there
 * twice, at first while the chat's code loads, so the screen around keeps it.
 */
export const AskedCall = createContext<[CallKind | null, Dispatch<SetStateAction<CallKind | null>>] | null>(null);
