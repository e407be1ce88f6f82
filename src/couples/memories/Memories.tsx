import type { PlanView } from '@/plans/couple/planView';

type Props = {
  /** Opens what the two have watched. */
  onOpenWatch?: () => void;
  onOpenPlan?: (view: PlanView) => void;
};

/** What the couple keeps. Empty until the app has it. */
export function Memories(_props: Props) {
  return null;
}
