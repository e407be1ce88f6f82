import { markLedgerStale } from '@/rooms/ledger/staleLedgers';
import { readKeepHistory, readMyLayers, setBlurAtHome, setKeepHistory, setMyLayer } from '@/rooms/sharing';
import { startBeaconTask } from '../beacon/beaconTask';
import { captureBeacon } from '../beacon/capture';
import { stopWatcher } from '../beacon/movementWatches';
import { readWatchers } from './watchers';

export const sharingCalls = {
  readMyLayers,
  setMyLayer,
  setBlurAtHome,
  readKeepHistory,
  setKeepHistory,
  readWatchers,
  stopWatcher,

  /** Tells the circles at once where the phone is exactly, and keeps telling them. Never fails. */
  async tellExactPlace(): Promise<void> {
    if ((await captureBeacon({ force: true })) === 'written') markLedgerStale();
    await startBeaconTask();
  },
};
