import { type Href, useNavigationContainerRef, useRouter } from 'expo-router';
import { useCallback } from 'react';
import { stepByStep } from '@/platform/screen/stepByStep';
import { pathOf, queryOf, rootStack, routePath, type StackState } from './finishPlan';
import { type Screen, takeAway } from './takeAway';

/**
 * Opens a screen from anywhere, as a tapped notification does. The screen in front only takes what is asked of it anew.
 * One further down goes from there first, or each tap would lay another one over the last.
 */
export function useGoTo() {
  const router = useRouter();
  const container = useNavigationContainerRef();
  return useCallback(
    (to: Href, how: 'navigate' | 'replace' = 'navigate') => {
      const path = addressOf(to);
      const state = container.isReady() ? container.getRootState() : undefined;
      const screens = state ? screensOf(state) : [];
      if (path === '/couples' && screens.at(-1)?.path === '/us') return router.setParams(paramsOf(to)); // the room as a tab
      const step = stepByStep(container);
      const old = screens.slice(0, -1).findLast((screen) => screen.path === path);
      if (old) step(() => takeAway(container, old.stack, ({ key }) => key === old.key));
      step(() => router[how](to));
    },
    [router, container],
  );
}

type OpenScreen = { path: string; key: string; stack: Parameters<typeof takeAway>[1] };

/** All that is open, lowest first. A screen that is alone in a stack of its own goes with that. */
function screensOf(state: StackState): OpenScreen[] {
  const root = rootStack(state) as OpenScreen['stack'] & StackState;
  return root.routes.flatMap((route: Screen & StackState['routes'][number]): OpenScreen[] => {
    const within = route.name === '(shell)' ? undefined : (route.state as OpenScreen['stack'] | undefined);
    const alone = { path: pathOf(routePath(route)), key: route.key, stack: root };
    if (!within) return [alone];
    return within.routes.map((screen) => {
      const path = pathOf(routePath(route) + routePath(screen));
      return within.routes.length > 1 ? { path, key: screen.key, stack: within } : { ...alone, path };
    });
  });
}

const addressOf = (to: Href): string =>
  typeof to === 'string'
    ? pathOf(to)
    : to.pathname.replaceAll(/\[(\w+)\]/g, (_, name: string) => String(Object(to.params)[name]));

const paramsOf = (to: Href) => (typeof to === 'string' ? queryOf(to) : Object(to.params));
