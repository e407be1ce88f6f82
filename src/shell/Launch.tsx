/*
 * Lays a cover over the app and fades it away as the content fades in. The veil decides the phase
 * from the theme's hydration and the current path; this component follows the phase, moving or
 * removing the launch picture and running one shared value from 0 to 1. That value drives both
 * fades, and the cover is unmounted when the phase is done.
 */
import { usePathname } from 'expo-router';
import * as SplashScreen from 'expo-splash-screen';
import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { timing } from '@/design/motion/animations';
import { prefersReducedMotion } from '@/design/motion/reducedMotion';
import { useTheme } from '@/design/theme/ThemeContext';
import { motion } from '@/design/tokens/motion';
import { markFirstScreen } from '@/firstScreen';
import { afterDrawing } from '@/platform/pictures/drawing';
import { launchPicture } from '@/platform/pictures/launchPicture';
import { useStore } from '@/store';
import { isFirstScreen } from './firstScreen';
import { createLaunchVeil } from './launchVeil';
import { openedBySomething } from './openedBySomething';
import { SPLASH_GROUND, SplashFrame } from '@/account/onboarding/SplashFrame';

const createVeil = () =>
  createLaunchVeil({
    wasOpened: openedBySomething,
    isStill: prefersReducedMotion,
    hideSplashScreen: SplashScreen.hideAsync,
    markAge: launchPicture.age,
  });

/** Covers the app until its first screen stands. Touches pass through. */
export function Launch({ children }: { children: ReactNode }) {
  const { hydrated, c } = useTheme();
  const path = usePathname();
  // Handing the function itself to useState makes one veil per mount, so the effects below don't
  // start over with a new one.
  const [veil] = useState(createVeil);
  const phase = useStore(veil.phase);
  const screens = useRef<View>(null);
  const front = useRef<View>(null);
  useEffect(() => veil.start(), [veil]);
  useEffect(() => {
    if (hydrated) void veil.decide();
  }, [veil, hydrated]);
  useEffect(() => {
    veil.follow(path);
    // The first screen is marked after drawing, not when its path is set. What afterDrawing
    // returns becomes the cleanup of the effect, run when the path changes.
    return isFirstScreen(path) ? afterDrawing(screens.current, markFirstScreen) : undefined;
  }, [veil, path]);

  const lifted = useSharedValue(phase === 'done' ? 1 : 0);
  // Before the cover leaves, or an empty page would show for a moment.
  useLayoutEffect(() => {
    // The picture needs the cover's view, whose ref is already set when layout effects run.
    if (phase === 'play') launchPicture.moveTo(front.current);
    if (phase === 'done') launchPicture.remove();
    if (phase === 'lift') lifted.set(timing(1, motion.launchOut, motion.easeOut));
    // Ends at 1 whichever phase came before, so the content can't stay half faded.
    if (phase === 'done') lifted.set(1);
  }, [phase, lifted]);
  const content = useAnimatedStyle(() => {
    const t = lifted.get();
    // At t = 0.25 the content has a quarter of its opacity and three quarters of the rise still to
    // go. At 1 the list is empty: on the web, even a shift of zero would make this view the frame
    // for fixed children.
    return { opacity: t, transform: t === 1 ? [] : [{ translateY: motion.enterRise * (1 - t) }] };
  });
  const cover = useAnimatedStyle(() => ({ opacity: 1 - lifted.get() }));
  // Both fade at once, and what lies behind shows through: it must not be brighter than either.
  const isShowing = phase === 'play' || phase === 'lift';
  // Halfway, content and cover are both at 0.5, and 0.5 × 0.5 = a quarter of this ground shows
  // through.
  const ground = isShowing ? SPLASH_GROUND : c['bg.page'];
  return (
    <View style={[styles.fill, { backgroundColor: ground }]}>
      <Animated.View ref={screens} style={[styles.fill, content]}>
        {children}
      </Animated.View>
      {phase !== 'done' && (
        <Animated.View ref={front} style={[styles.cover, { backgroundColor: c['bg.page'] }, cover]}>
          {isShowing && !launchPicture.isThere && <SplashFrame />}
        </Animated.View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  cover: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
});
