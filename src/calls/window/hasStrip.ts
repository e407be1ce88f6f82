import type { CallPhase } from '../session/callState';

const UNDER_WAY: readonly CallPhase[] = ['acquiringMedia', 'joining', 'signalling', 'connecting', 'connected'];

export const isUnderWay = (state: { phase: CallPhase } | null): boolean =>
  state !== null && UNDER_WAY.includes(state.phase);

/** Whether a screen shows a call. The sheet that plans one has an address beside theirs. */
export const isCallScreen = (path: string): boolean => path.startsWith('/call') && path !== '/call/schedule';

/** Whether there is a call to lead back to from a screen. */
export const hasStrip = (state: { phase: CallPhase } | null, ring: object | null, path: string): boolean =>
  !isCallScreen(path) && (isUnderWay(state) || ring !== null);
