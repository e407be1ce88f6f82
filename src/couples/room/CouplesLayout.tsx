import { router, Stack } from 'expo-router';
import { pushMotion, useStillScreens } from '@/design/motion/screenMotion';
import { roomBack } from '@/ui/dev2/tabBar/shellTabs';
import { CoupleLayers } from './CoupleLayers';

/** The stack of the couple room's own screens. */
export function CouplesLayout() {
  const still = useStillScreens();
  return (
    <CoupleLayers onExit={exit}>
      <Stack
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

function exit() {
  const way = roomBack(router.canGoBack());
  if (way.kind === 'back') router.back();
  else router.replace(`/${way.tab}`);
}
