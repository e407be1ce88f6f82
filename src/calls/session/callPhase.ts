import type { CallPhase } from './callState';

export type PhaseEvent = 'start' | 'mediaReady' | 'joined' | 'negotiating' | 'peerUp' | 'end' | 'released';

const MOVES: Record<CallPhase, Partial<Record<PhaseEvent, CallPhase>>> = {
  idle: { start: 'acquiringMedia', end: 'ending' },
  acquiringMedia: { mediaReady: 'joining', end: 'ending' },
  joining: { joined: 'signalling', end: 'ending' },
  signalling: { negotiating: 'connecting', peerUp: 'connected', end: 'ending' },
  connecting: { negotiating: 'connecting', peerUp: 'connected', end: 'ending' },
  connected: { negotiating: 'connected', peerUp: 'connected', end: 'ending' },
  ending: { released: 'ended' },
  ended: {},
};

/** The next phase; null when nothing of the kind can happen in this one. */
export const transition = (phase: CallPhase, event: PhaseEvent): CallPhase | null => MOVES[phase][event] ?? null;

/** Nobody else has been heard yet. */
export const isSetup = (phase: CallPhase): boolean =>
  ['idle', 'acquiringMedia', 'joining', 'signalling'].includes(phase);

export const isOver = (phase: CallPhase): boolean => phase === 'ending' || phase === 'ended';

/** How a call stands in a word, which screens turn into their texts. */
export function statusWord(phase: CallPhase, role: 'caller' | 'callee'): 'connected' | 'connecting' | 'ringing' {
  if (phase === 'connected') return 'connected';
  return phase === 'connecting' || role === 'callee' ? 'connecting' : 'ringing';
}

/** Why a call ends that was answered on another phone of the same person. Nobody has to be told. */
export const ELSEWHERE = 'elsewhere';
