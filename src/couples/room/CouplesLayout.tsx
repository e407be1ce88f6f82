import { Stack } from 'expo-router';
import { pushMotion, useStillScreens } from '@/design/motion/screenMotion';

/** The stack of the couple room's own screens. */
export function CouplesLayout() {
  const still = useStillScreens();
  return <Stack screenOptions={{ headerShown: false, ...pushMotion(still) }} />;
}
