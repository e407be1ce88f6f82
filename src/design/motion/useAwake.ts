import { NavigationContext } from 'expo-router/react-navigation';
import { createContext, useContext, useSyncExternalStore } from 'react';
import { isInFront, onFrontChange } from '@/platform/background/foreground';

/** Whether the screen around is the one on top. */
export function useFocused(): boolean {
  const screen = useContext(NavigationContext); // none outside a navigator, where nothing can cover the view
  return useSyncExternalStore(
    (tell) => {
      const ends = [screen?.addListener('focus', tell), screen?.addListener('blur', tell)];
      return () => ends.forEach((end) => end?.());
    },
    () => screen?.isFocused() ?? true,
  );
}

/** False around what its screen has scrolled out of sight, where the screen tells. */
export const InSight = createContext(true);

/** Whether anybody can see this: the screen around is the one on top, and the app is in front. */
export function useAwake(): boolean {
  const isInSight = useContext(InSight);
  const isFocused = useFocused();
  return useSyncExternalStore(onFrontChange, isInFront) && isFocused && isInSight;
}
