import { useStore } from '@/store';
import { useLoaded } from '@/ui/parts/useLoaded';
import { useCalls } from './CallContext';

const load = () => import('./window/WindowBridge');

/** Tells the phone's own notice and window of the running call. Loaded with the first call. */
export function CallWindowBridge() {
  const { subscribe, get } = useCalls().state;
  return useLoaded(load, useStore({ subscribe, get: () => get() !== null }), {});
}
