import { report } from '@/backend/client/report';
import type { Calls } from './CallContext';
import { type CallStores, createCallStores } from './engine/callStores';
import type { Stay } from './engine/callWorld';
import type { CallEngine } from './engine/engine';

type Engine = CallEngine & {
  /** Ends the call while others can still be told of it. */
  farewell(): Promise<void>;
};
type Load = () => Promise<(stores: CallStores, stay: Stay) => Engine>;
type Started = {
  /** Takes calls for somebody who is signed in and ready, until they leave. */
  start(stay: Stay): () => void;
  /** Ends the call while its user can still say so. */
  farewell(): Promise<void>;
};

const loadEngine: Load = async () => (await import('./engine/appEngine')).startEngine;

/** The app's calls. What runs them is loaded once somebody is there who could call. */
export function createCalls(load = loadEngine): Calls & Started {
  const stores = createCallStores();
  let present: Stay | null = null;
  let engine: Engine | null = null;
  let loading: Promise<void> | null = null;

  async function begin(stay: Stay) {
    try {
      const start = await load();
      if (stay === present) engine ??= start(stores, stay);
    } catch (error) {
      report(error, 'call.load');
    } finally {
      loading = null;
    }
  }

  /** Waits for what is being loaded, and tries again after a failure. */
  async function ready(): Promise<Engine | null> {
    if (!engine && present) await (loading ??= begin(present));
    return engine;
  }

  return {
    ...stores,
    dismissNotice: () => stores.notice.set(null),
    async dial(target, kind) {
      const running = await ready();
      if (running) return running.dial(target, kind);
      stores.notice.set({ id: target.id, text: `We couldn't call ${target.name}. The call didn't start. Try again.` });
      return 'failed';
    },
    joinPlan: async (plan) => (await ready())?.joinPlan(plan) ?? 'failed',
    accept: async (kind) => engine?.accept(kind) ?? 'failed',
    decline: (words) => engine?.decline(words),
    end: (reason) => engine?.end(reason),
    endIf: (key, reason) => engine?.endIf(key, reason),
    setMuted: (on) => engine?.setMuted(on),
    setCamera: async (on) => engine?.setCamera(on) ?? false,
    setScreen: async (on) => engine?.setScreen(on) ?? false,
    setSpeaker: (on) => engine?.setSpeaker(on),
    switchCamera: () => engine?.switchCamera(),
    setInWindow: (on) => engine?.setInWindow(on),
    setRoute: (route) => engine?.setRoute(route),
    allowBluetooth: async () => engine?.allowBluetooth() ?? 'none',
    bluetoothAllowed: async () => engine?.bluetoothAllowed() ?? false,
    addCandidates: async () => engine?.addCandidates() ?? { plan: 'none', people: [], room: 0 },
    addPeople: async (people) => engine?.addPeople(people) ?? 'failed',

    farewell: async () => engine?.farewell(),
    start(stay) {
      present = stay;
      void ready();
      return () => {
        if (present !== stay) return;
        present = null;
        loading = null;
        engine?.leave();
        engine = null;
      };
    },
  };
}
