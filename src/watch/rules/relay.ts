import type { RelayFailure } from '../watch';

/** Whether this phone sends the picture of its page or screen, watches another's, or neither. */
export type RelayState =
  | { role: 'off'; failed: RelayFailure | null; by: 'me' | 'them' | null }
  | { role: 'host'; sid: string; fid: string | null; phase: 'starting' | 'offered' | 'live' }
  | { role: 'viewer'; sid: string; fid: string; phase: 'answering' | 'live' };

export const RELAY_OFF: RelayState = { role: 'off', failed: null, by: null };

/** Stands for the frame of a page when it is the phone's whole screen that is sent. */
export const SCREEN_FID = 'screen';
