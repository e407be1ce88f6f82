import { type ImperativeRouter, useNavigation, useNavigationContainerRef, useRouter } from 'expo-router';
import { useCallback } from 'react';
import { stepByStep } from '@/platform/screen/stepByStep';
import { type FinishPlan, type StackState, planFinish, rootStack, stackOf } from './finishPlan';

type Router = Pick<ImperativeRouter, 'dismiss' | 'replace' | 'push' | 'navigate' | 'setParams'>;

/**
 * What a task's last screen calls when it is done: its screens, a row of `FLOWS`, leave the stack, and the user lands on
 * the target or, without one, where the task began. The function stays the same, so effects may depend on it.
 */
export function useFinishFlow() {
  const router = useRouter();
  const container = useNavigationContainerRef();
  const screen = useNavigation();
  return useCallback(
    (target: string | null, flow: readonly string[]) => {
      if (!screen.isFocused()) return; // the user has left while it was being done
      const state = container.isReady() ? container.getRootState() : undefined;
      const step = stepByStep(container);
      const steps: Router = {
        dismiss: (count) => step(() => closeScreens(count)),
        replace: (to) => step(() => router.replace(to)),
        push: (to) => step(() => router.push(to)),
        navigate: (to) => step(() => router.navigate(to)),
        setParams: (params) => step(() => router.setParams(params)),
      };
      finishFlow(steps, state, target, flow);

      // The router's own `dismiss` would close the screens of a stack inside the top one, and only after `setParams`.
      function closeScreens(count = 1) {
        const { key: target } = rootStack(container.getRootState());
        container.dispatch({ type: 'POP', payload: { count }, target });
      }
    },
    [router, container, screen],
  );
}

function finishFlow(router: Router, state: StackState | undefined, target: string | null, flow: readonly string[]) {
  if (state?.routes.length) runPlan(router, planFinish(stackOf(state), target, flow));
  else if (target !== null) router.replace(target);
}

function runPlan(router: Router, { pop, replace, push, tab, params }: FinishPlan) {
  if (pop > 0) router.dismiss(pop);
  if (replace !== undefined) router.replace(replace);
  if (push !== undefined) router.push(push);
  if (tab !== undefined) router.navigate({ pathname: tab, params });
  else if (params) router.setParams(params);
}
