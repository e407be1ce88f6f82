import { useStore } from '@/store';
import { SCREEN_FID } from '../rules/relay';
import { useWatching } from './WatchContext';

/** What comes from another phone, and what goes to others. */
export function useRelayView() {
  const { room } = useWatching();
  const relay = useStore(room.relay);
  const sharing = useStore(room.sharing);
  const isViewer = relay.role === 'viewer';
  return {
    relay,
    isViewer,
    isWatchingScreen: isViewer && relay.fid === SCREEN_FID,
    isSharingScreen: relay.role === 'host' && sharing !== null,
  };
}
