import { useNavigationContainerRef } from 'expo-router';
import { stepByStep } from '@/platform/screen/stepByStep';
import { rootStack } from '@/ui/flows/finishPlan';
import { type Screen, takeAway } from '@/ui/flows/takeAway';

/**
 * Opens a screen that people leave and come back to, as a call and its chat. The one that they had open before goes from
 * beneath, or each return would lay another one over the last.
 */
export function useReopen() {
  const container = useNavigationContainerRef();
  return (isOld: (screen: Screen, index: number) => boolean, open: () => void) => {
    const stack = rootStack(container.getRootState()) as Parameters<typeof takeAway>[1];
    const step = stepByStep(container);
    if (stack.routes.some(isOld)) step(() => takeAway(container, stack, isOld));
    step(open);
  };
}
