import type { Calls } from './CallContext';
import { createCallStores } from './engine/callStores';
import type { CallPeer, CallState } from './session/callState';

const nothing = () => {};

/**
 * Calls for a test or a drawn screen, which sets the stores as it needs them. No phone rings: everything answers as if
 * there were no call, unless `parts` say otherwise.
 */
export const fakeCalls = (parts: Partial<Calls> = {}): Calls => ({
  ...createCallStores(),
  dismissNotice: nothing,
  dial: async () => 'failed',
  joinPlan: async () => 'failed',
  accept: async () => 'failed',
  decline: nothing,
  end: nothing,
  endIf: nothing,
  setMuted: nothing,
  setCamera: async () => false,
  setScreen: async () => false,
  setSpeaker: nothing,
  switchCamera: nothing,
  setInWindow: nothing,
  setRoute: nothing,
  allowBluetooth: async () => 'none',
  bluetoothAllowed: async () => true,
  addCandidates: async () => ({ plan: 'none', people: [], room: 0 }),
  addPeople: async () => 'failed',
  ...parts,
});

export const fakePeer = (name: string, fields: Partial<CallPeer> = {}): CallPeer => ({
  device: `device ${name}`,
  userId: `user ${name}`,
  name,
  stream: null,
  connected: true,
  cameraOn: false,
  ...fields,
});

/** A voice call that has been connected for a minute. */
export const fakeCallState = (fields: Partial<CallState> = {}): CallState => ({
  phase: 'connected',
  role: 'caller',
  kind: 'audio',
  mode: 'direct',
  local: null,
  remote: null,
  peers: [],
  muted: false,
  cameraOn: false,
  seconds: 60,
  everConnected: true,
  reason: null,
  facing: 'user',
  speaker: false,
  route: 'earpiece',
  routes: ['earpiece', 'speaker'],
  videoUsed: false,
  speaking: [],
  ...fields,
});
