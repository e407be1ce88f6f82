import type { ReactNode } from 'react';
import { useAuth } from '@/account/AuthContext';
import { useArrivalHaptics } from '@/backend/push/arrivals';
import { CallContext, type CallContextValue } from './CallContext';

const nothing = () => {};

const NO_CALL: CallContextValue = {
  state: null,
  target: null,
  roster: [],
  incoming: null,
  answering: null,
  preview: null,
  log: [],
  last: null,
  lastTarget: null,
  notice: null,
  dismissNotice: nothing,
  dial: async () => 'failed',
  joinPlan: async () => 'failed',
  accept: async () => 'failed',
  decline: nothing,
  end: nothing,
  sessionKey: 0,
  endIf: nothing,
  setMuted: nothing,
  setCamera: async () => false,
  setScreen: async () => false,
  setSpeaker: nothing,
  switchCamera: nothing,
  setInWindow: nothing,
  setRoute: nothing,
  allowBluetooth: async () => 'none',
  bluetoothAllowed: async () => false,
  addCandidates: async () => ({ plan: 'none', people: [], room: 0 }),
  addPeople: async () => 'failed',
};

/** The call that runs or rings. There is none until the app can call. Pushes in front stay silent for it. */
export function CallProvider({ children }: { children: ReactNode }) {
  const { status, session } = useAuth();
  useArrivalHaptics(status === 'ready' ? (session?.user.id ?? null) : null, false);
  return <CallContext value={NO_CALL}>{children}</CallContext>;
}
