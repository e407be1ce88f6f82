import type { CallPhase } from '../session/callState';

const UNDER_WAY: readonly CallPhase[] = ['acquiringMedia', 'joining', 'signalling', 'connecting', 'connected'];

export const isUnderWay = (state: { phase: CallPhase } | null): boolean =>
  state !== null && UNDER_WAY.includes(state.phase);

/** Whether there is a call to lead back to from a screen. */
export const hasStrip = (state: { phase: CallPhase } | null, ring: object | null, path: string): boolean =>
  !path.startsWith('/call') && (isUnderWay(state) || ring !== null);
