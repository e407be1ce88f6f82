import { createStore } from '@/store';
import type { CallNotice, Calls } from './CallContext';

const nothing = () => {};

/** No call runs or rings, and none can begin, until the app can call. */
export function createCalls(): Calls {
  const notice = createStore<CallNotice | null>(null);
  const notYet = async (id: string) => {
    notice.set({ id, text: "Calls aren't there yet." });
    return 'failed' as const;
  };
  return {
    state: createStore(null),
    target: createStore(null),
    roster: createStore([]),
    incoming: createStore(null),
    answering: createStore(null),
    preview: createStore(null),
    log: createStore([]),
    last: createStore(null),
    lastTarget: createStore(null),
    notice,
    sessionKey: createStore(0),
    dismissNotice: () => notice.set(null),
    dial: ({ id }) => notYet(id),
    joinPlan: ({ roomId }) => notYet(roomId),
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
    bluetoothAllowed: async () => false,
    addCandidates: async () => ({ plan: 'none', people: [], room: 0 }),
    addPeople: async () => 'failed',
  };
}
