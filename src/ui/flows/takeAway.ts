/*
 * Drops chosen screens from a stack by resetting it to the routes that remain, unless none or all
 * of them were chosen.
 */
import type { useNavigationContainerRef } from 'expo-router';

export type Screen = { key: string; name: string; params?: object };
type Stack = { key: string; routes: readonly Screen[] };
type Navigation = Pick<ReturnType<typeof useNavigationContainerRef>, 'dispatch'>;

/** Takes screens from beneath the one in front, which stays where it is. */
export function takeAway(navigation: Navigation, stack: Stack, isOver: (screen: Screen, index: number) => boolean) {
  const routes = stack.routes.filter((screen, index) => !isOver(screen, index));
  if (routes.length === 0 || routes.length === stack.routes.length) return;
  // The index has to follow the shorter list: with three routes left it is 2, the last.
  const payload = { ...stack, routes, index: routes.length - 1 };
  navigation.dispatch({ type: 'RESET', payload, target: stack.key } as Parameters<Navigation['dispatch']>[0]);
}
