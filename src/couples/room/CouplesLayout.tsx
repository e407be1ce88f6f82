import { Stack } from 'expo-router';
import { useStill } from '@/design/motion/reducedMotion';
import { pushMotion } from '@/design/motion/screenMotion';

/** The stack of the couple room's own screens. */
export function CouplesLayout() {
  const still = useStill();
  return <Stack screenOptions={{ headerShown: false, ...pushMotion(still) }} />;
}
