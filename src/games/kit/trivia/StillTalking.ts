import { createContext, type ReactNode } from 'react';

/** Who is in voice and the user's microphone, for a result that shows neither by itself; null when the user isn't heard. */
export const StillTalking = createContext<ReactNode>(null);
