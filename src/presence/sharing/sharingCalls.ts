/*
 * Gathers the calls that `createSharingChoices` is given, so that other functions of the same
 * types can take their place.
 */
import { readKeepHistory, readMyLayers, setBlurAtHome, setKeepHistory, setMyLayer } from '@/rooms/sharing';
import { tellBeacon } from '../beacon/keepBeacon';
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
  tellBeacon,
};
