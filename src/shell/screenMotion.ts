import type { NativeStackNavigationOptions } from 'expo-router';
import { useEffect, useState } from 'react';
import { AccessibilityInfo } from 'react-native';
import { useReducedMotion } from 'react-native-reanimated';

type Motion = Pick<NativeStackNavigationOptions, 'animation' | 'animationDuration'>;

/** How screens come and go. Each takes whether the person asked for reduced motion. */
const motion =
  (animation: Motion['animation'], animationDuration: number) =>
  (still: boolean): Motion =>
    still ? { animation: 'none' } : { animation, animationDuration };

export const pushMotion = motion('fade_from_bottom', 280);
export const sheetMotion = motion('slide_from_bottom', 280);
export const fadeMotion = motion('fade', 200);

/** Whether the phone asks for reduced motion, now and whenever that changes. */
export function useStillScreens(): boolean {
  const [still, setStill] = useState(useReducedMotion()); // which only knows how it was when the app started
  useEffect(() => {
    let shown = true;
    const take = (on: boolean) => shown && setStill(on);
    AccessibilityInfo.isReduceMotionEnabled().then(take, () => {}); // unreadable changes nothing
    const changes = AccessibilityInfo.addEventListener('reduceMotionChanged', take);
    return () => {
      shown = false;
      changes.remove();
    };
  }, []);
  return still;
}
