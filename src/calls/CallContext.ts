import { createContext, useContext } from 'react';
import type { CallPerson, DeclineWords } from '@/backend/models/ring';
import type { AudioRoute } from '@/platform/audioRoutes';
import type { Stream } from '@/platform/webrtc.types';
import type { CallPlan } from './callPlan';
import type { CallState } from './session/callState';

/** Whom a call is with: a person in a direct room, or the people of a circle. */
export type CallTarget = {
  /** The room. */
  id: string;
  name: string;
  group?: boolean;
  toUser?: string;
  people?: CallPerson[];
  darkUntil?: string | null;
};

export type IncomingCall = {
  ringId: string;
  roomId: string;
  /** Empty for a direct room. */
  roomName: string;
  /** The caller. */
  name: string;
  userId: string;
  kind: 'audio' | 'video';
  mode: 'direct' | 'group';
  callKey: string;
  people: CallPerson[];
};

export type RosterEntry = CallPerson & { status: 'ringing' | 'joined' | 'left' | 'missed' | 'busy' | 'declined' };

/** A call of this run of the app, in words. */
export type RecentCall = {
  id: string;
  title: string;
  detail: string;
  direction: 'incoming' | 'outgoing';
  missed: boolean;
  target?: CallTarget;
};

/** A sentence about the last attempt to call, for the room that `id` names. */
export type CallNotice = { id: string; text: string };

/** Whom the running call can add, and how many more fit. An upgrade turns a one-to-one call into the room's. */
export type AddCandidates = { plan: 'none' | 'ring' | 'upgrade'; people: CallPerson[]; room: number };

export type DialResult = 'busy' | 'dark' | 'failed' | 'ringing';

export type CallContextValue = {
  /** None when there is no call. */
  state: CallState | null;
  target: CallTarget | null;
  roster: RosterEntry[];
  incoming: IncomingCall | null;
  /** The ring that is being answered from the phone's own call screen. */
  answering: IncomingCall | null;
  /** The caller's camera, while a one-to-one video call rings. */
  preview: Stream | null;
  log: RecentCall[];
  last: RecentCall | null;
  lastTarget: CallTarget | null;
  notice: CallNotice | null;
  dismissNotice(): void;
  dial(target: CallTarget, kind: 'audio' | 'video'): Promise<DialResult>;
  joinPlan(plan: CallPlan): Promise<DialResult>;
  accept(kind?: 'audio' | 'video'): Promise<'connected' | 'failed'>;
  decline(words?: DeclineWords): void;
  end(reason: string): void;
  /** Grows with each call; a screen left over from an earlier one ends nothing newer. */
  sessionKey: number;
  endIf(key: number, reason: string): void;
  setMuted(on: boolean): void;
  setCamera(on: boolean): Promise<boolean>;
  setScreen(on: boolean): Promise<boolean>;
  setSpeaker(on: boolean): void;
  switchCamera(): void;
  setInWindow(on: boolean): void;
  setRoute(route: AudioRoute): void;
  allowBluetooth(): Promise<'none' | 'refused' | 'ok'>;
  bluetoothAllowed(): Promise<boolean>;
  addCandidates(): Promise<AddCandidates>;
  addPeople(people: CallPerson[]): Promise<'failed' | 'full' | 'ringing'>;
};

export const CallContext = createContext<CallContextValue | null>(null);

export function useCall(): CallContextValue {
  const call = useContext(CallContext);
  if (!call) throw new Error('useCall outside CallProvider');
  return call;
}
