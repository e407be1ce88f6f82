import { useStore } from '@/store';
import { watchControlLine } from '../rules/control';
import { useIsTogether, useWatching } from './WatchContext';

/** Why the user can't play for everybody; null while they can, watch alone, or nobody knows yet. */
export function useControlLine(): string | null {
  const control = useStore(useWatching().room.control);
  return useIsTogether() && control ? watchControlLine(control) : null;
}
