import type { NativeStackNavigationOptions } from 'expo-router';
import { motion } from '@/design/tokens/motion';

export { useReduceMotion as useStillScreens } from './reducedMotion';

type Motion = Pick<NativeStackNavigationOptions, 'animation' | 'animationDuration'>;

/** How screens come and go. Each takes whether the person asked for reduced motion. */
const moving =
  (animation: Motion['animation'], animationDuration: number) =>
  (still: boolean): Motion =>
    still ? { animation: 'none' } : { animation, animationDuration };

export const pushMotion = moving('fade_from_bottom', motion.push);
export const sheetMotion = moving('slide_from_bottom', motion.sheet);
export const fadeMotion = moving('fade', motion.standard);
