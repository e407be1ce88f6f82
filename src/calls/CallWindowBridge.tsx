import { useStore } from '@/store';
import { useCalls } from './CallContext';
import { useLoaded } from './window/useLoaded';

const load = () => import('./window/WindowBridge');

/** Tells the phone's own notice and window of the running call. Loaded with the first call. */
export function CallWindowBridge() {
  const { subscribe, get } = useCalls().state;
  return useLoaded(load, useStore({ subscribe, get: () => get() !== null }));
}
