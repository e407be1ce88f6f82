import { lazy, Suspense } from 'react';
import { useStore } from '@/store';
import { useCalls } from './CallContext';
import { untilLoaded } from './window/untilLoaded';

const WindowBridge = lazy(() => untilLoaded(() => import('./window/WindowBridge')));

/** Tells the phone's own notice and window of the running call. Loaded with the first call. */
export function CallWindowBridge() {
  const { subscribe, get } = useCalls().state;
  const isRunning = useStore({ subscribe, get: () => get() !== null });
  return isRunning && <Suspense>{<WindowBridge />}</Suspense>;
}
