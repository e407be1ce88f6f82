import { minuteClock } from '@/clock';

/** A voice note's length as in 1:15. The minutes go on past an hour. */
export const voiceLength = (seconds: number): string => minuteClock(Math.max(0, Math.round(seconds)) || 0);
