/*
 * Stacks the couple room's screens inside `CoupleLayers` and gives the way out of them. Every
 * screen is wrapped in `InFront`, so each one tells `Reach` by itself whether it has the focus.
 */
import { router, Stack, useIsFocused } from 'expo-router';
import type { ReactNode } from 'react';
import { pushMotion, useStillScreens } from '@/design/motion/screenMotion';
import { Reach } from '@/platform/keys/reach';
import { roomBack } from '@/ui/dev2/tabBar/shellTabs';
import { CoupleLayers } from './CoupleLayers';

/** The stack of the couple room's own screens. */
export function CouplesLayout() {
  const still = useStillScreens();
  return (
    <CoupleLayers onExit={exit}>
      <Stack
        screenLayout={({ children }) => <InFront>{children}</InFront>}
        screenOptions={{
          headerShown: false,
          gestureEnabled: true,
          contentStyle: { backgroundColor: 'transparent' },
          ...pushMotion(still),
        }}
      />
    </CoupleLayers>
  );
}

/**
 * A component of its own because `useIsFocused` has to run inside the screen that it asks about.
 */
const InFront = ({ children }: { children: ReactNode }) => <Reach isInFront={useIsFocused()}>{children}</Reach>;

function exit() {
  // Without a history to go back to, as after opening a link directly, the route is replaced by a
  // tab, so the room isn't left behind it.
  const way = roomBack(router.canGoBack());
  if (way.kind === 'back') router.back();
  else router.replace(`/${way.tab}`);
}
