import type { Candidate } from '@/platform/webrtc.types';

export type Said =
  | { kind: 'hello'; userId: string; name: string; camera: boolean }
  | { kind: 'hi'; to: string; userId: string; name: string; camera: boolean }
  | { kind: 'camera'; on: boolean }
  | { kind: 'offer' | 'answer' | 'peek-offer' | 'peek-answer'; to: string; sdp: string }
  | { kind: 'ice' | 'peek-ice'; to: string; candidate: Candidate }
  | { kind: 'restart'; to: string }
  | { kind: 'bye'; reason: string; connected: boolean }
  | { kind: 'peek'; userId: string }
  | { kind: 'peek-end' };

/** What the devices of a call tell one another. `from` is the sending device. */
export type CallSignal = Said & { from: string };

/** The same as it arrives: the relay has added who sent it. */
export type HeardCallSignal = CallSignal & { sender: string };
