import { NavigationContext } from 'expo-router/react-navigation';
import { useContext, useSyncExternalStore } from 'react';
import { isInFront, onFrontChange } from '@/platform/foreground';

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

/** Whether anybody can see the screen around: it is the one on top, and the app is in front. */
export function useAwake(): boolean {
  const isFocused = useFocused();
  return useSyncExternalStore(onFrontChange, isInFront) && isFocused;
}
