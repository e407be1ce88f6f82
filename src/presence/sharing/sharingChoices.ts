import { report, reported } from '@/backend/client/report';
import { markLedgerStale } from '@/rooms/ledger/staleLedgers';
import type { Layer, LayerChoice } from '@/rooms/room';
import { createStore } from '@/store';
import { createSettledSwitch } from './settledSwitch';
import type { sharingCalls } from './sharingCalls';
import type { Watched, Watcher } from './watchers';

/** What the phone measures, and has to tell again once it is shared: what was off, the backend has not kept. */
const MEASURED: readonly Layer[] = ['place', 'battery', 'exact'];

const NOT_SAVED = "That didn't save. Nothing changed. Try again.";

/** What failures of reading and of writing what a circle sees are reported as. */
const REPORTED = { read: 'beacon.readLayers', write: 'beacon.setLayer' };

/** What the user lets each circle see, and what they have chosen for all of them. */
export function createSharingChoices(calls: typeof sharingCalls, where = REPORTED) {
  const layers = createSettledSwitch<LayerChoice[]>([], calls.readMyLayers);
  /** Null while it is not known. */
  const keepsHistory = createSettledSwitch<boolean | null>(null, calls.readKeepHistory);
  let watched: readonly Watched[] = [];
  const watchers = createSettledSwitch<Watcher[]>([], () => calls.readWatchers(watched));
  const problem = createStore<string | null>(null);

  const readLayers = () => layers.refresh().catch(reported(where.read));
  const readHistory = () => keepsHistory.refresh().catch(reported('beacon.readHistory'));
  const readWatchers = () => watchers.refresh().catch(reported('beacon.watchers'));

  /** Answers whether it was saved. */
  async function save(change: Promise<void>, what: string): Promise<boolean> {
    problem.set(null);
    try {
      await change;
      return true;
    } catch (error) {
      report(error, what);
      problem.set(NOT_SAVED);
      return false;
    }
  }

  return {
    layers: layers.shown,
    keepsHistory: keepsHistory.shown,
    watchers: watchers.shown,
    problem,
    readLayers,
    readHistory,

    async share(roomId: string, layer: Layer, on: boolean): Promise<void> {
      const change = layers.change(
        `${layer} ${roomId}`,
        (choices) => choices.map((choice) => (choice.constellationId === roomId ? { ...choice, [layer]: on } : choice)),
        () => calls.setMyLayer(roomId, layer, on),
      );
      const isSaved = await save(change, where.write);
      void readLayers();
      if (!isSaved) return;
      if (on && MEASURED.includes(layer)) await calls.tellBeacon(true);
      else markLedgerStale();
    },

    async sayHome(on: boolean): Promise<void> {
      const change = layers.change(
        'home',
        (choices) => choices.map((choice) => ({ ...choice, blurAtHome: on })),
        () => calls.setBlurAtHome(on),
      );
      await save(change, 'beacon.blur');
      void readLayers();
    },

    async keepHistory(on: boolean): Promise<void> {
      const change = keepsHistory.change(
        'history',
        () => on,
        () => calls.setKeepHistory(on),
      );
      await change.catch(reported('beacon.keepHistory'));
      void readHistory(); // it may be saved all the same, and only the answer lost
      void readLayers(); // the backend says "Home" only with the history
    },

    /** From now on tells who gets alerts about the user in these circles. */
    watch(next: readonly Watched[]): void {
      watched = next;
      void readWatchers();
    },

    async stop({ myMemberId, userId }: Watcher): Promise<void> {
      const change = watchers.change(
        `${userId} ${myMemberId}`,
        (all) => all.filter((watcher) => watcher.userId !== userId || watcher.myMemberId !== myMemberId),
        () => calls.stopWatcher(myMemberId, userId),
      );
      await save(change, 'beacon.stopWatcher');
      void readWatchers();
    },
  };
}

export type SharingChoices = ReturnType<typeof createSharingChoices>;
