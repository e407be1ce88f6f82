import { useIsFocused } from 'expo-router';
import type { ReactNode } from 'react';
import { Reach } from '@/platform/reach';
import { ScreenBoundary } from './ScreenBoundary';

/** What stands around every screen and tab. */
export function ScreenFrame({ children }: { children: ReactNode }) {
  return (
    <Reach isInFront={useIsFocused()}>
      <ScreenBoundary>{children}</ScreenBoundary>
    </Reach>
  );
}
