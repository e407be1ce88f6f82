import { NavigationContext } from 'expo-router/react-navigation';
import { useContext, useSyncExternalStore } from 'react';
import { isInFront, onFrontChange } from '@/platform/foreground';

/** Whether anybody can see the screen around: it is the focused one, and the app is in front. */
export function useAwake(): boolean {
  const screen = useContext(NavigationContext); // none outside a navigator, where nothing can cover the view
  const isFocused = useSyncExternalStore(
    (tell) => {
      const ends = [screen?.addListener('focus', tell), screen?.addListener('blur', tell)];
      return () => ends.forEach((end) => end?.());
    },
    () => screen?.isFocused() ?? true,
  );
  return useSyncExternalStore(onFrontChange, isInFront) && isFocused;
}
