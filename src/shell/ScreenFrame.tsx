import { useIsFocused } from 'expo-router';
import type { ReactNode } from 'react';
import { Reach } from '@/platform/keys/reach';
import { ScreenShield } from '@/ui/parts/Shield';
import { ScreenBoundary } from './ScreenBoundary';

type Props = { name?: string; children: ReactNode };

/** What stands around every screen and tab. `name` is for one whose first title names only a part of it. */
export function ScreenFrame({ name, children }: Props) {
  const isInFront = useIsFocused();
  return (
    <Reach isInFront={isInFront} name={name}>
      <ScreenBoundary>{children}</ScreenBoundary>
      <ScreenShield isInFront={isInFront} />
    </Reach>
  );
}
