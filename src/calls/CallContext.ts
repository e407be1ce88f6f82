import { createContext, useContext } from 'react';
import type { CallPerson, DeclineWords } from '@/backend/models/ring';
import type { AudioRoute } from '@/platform/sound/audioRoutes';
import type { Stream } from '@/platform/sound/webrtc.types';
import { type Store, useStore } from '@/store';
import type { CallPlan } from './callPlan';
import type { CallTarget } from './callTarget';
import type { CallState } from './session/callState';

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
  /** How it ended, for who listens. */
  spoken: string;
  direction: 'incoming' | 'outgoing';
  missed: boolean;
  target?: CallTarget;
};

/** A sentence about the last call or attempt to call, for the room that `id` names. */
export type CallNotice = {
  id: string;
  text: string;
  /** The system's settings can change it. */
  settings?: true;
};

/** Whom the running call can add, and how many more fit. An upgrade turns a one-to-one call into the room's. */
export type AddCandidates = { plan: 'none' | 'ring' | 'upgrade'; people: CallPerson[]; room: number };

export type DialResult = 'busy' | 'dark' | 'failed' | 'ringing';

/** What there is to see of calls. */
type CallView = {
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
  /** Whom the user has blocked, as soon as that is known. The two never meet in a call. */
  blocked: ReadonlySet<string>;
  /** Grows with each call; a screen left over from an earlier one ends nothing newer. */
  sessionKey: number;
};

type CallActions = {
  dismissNotice(): void;
  dial(target: CallTarget, kind: 'audio' | 'video'): Promise<DialResult>;
  joinPlan(plan: CallPlan): Promise<DialResult>;
  accept(kind?: 'audio' | 'video'): Promise<'connected' | 'failed'>;
  decline(words?: DeclineWords): void;
  end(reason: string): void;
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

/** The calls of this run of the app: each part in a store of its own, and what can be done with them. */
export type Calls = { readonly [Part in keyof CallView]: Store<CallView[Part]> } & CallActions;

export type CallContextValue = CallView & CallActions;

export const CallContext = createContext<Calls | null>(null);

/** For a component that needs one part of the call, or only acts. A running call changes every second. */
export function useCalls(): Calls {
  const calls = useContext(CallContext);
  if (!calls) throw new Error('useCall outside CallProvider');
  return calls;
}

/** All of the call at once. Whoever asks for it draws anew with each change. */
export function useCall(): CallContextValue {
  const calls = useCalls();
  return {
    ...calls,
    state: useStore(calls.state),
    target: useStore(calls.target),
    roster: useStore(calls.roster),
    incoming: useStore(calls.incoming),
    answering: useStore(calls.answering),
    preview: useStore(calls.preview),
    log: useStore(calls.log),
    last: useStore(calls.last),
    lastTarget: useStore(calls.lastTarget),
    notice: useStore(calls.notice),
    blocked: useStore(calls.blocked),
    sessionKey: useStore(calls.sessionKey),
  };
}
