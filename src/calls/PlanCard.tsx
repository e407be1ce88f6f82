import type { CallPlan } from './callPlan';

type Props = {
  plan: CallPlan;
  me: string | null;
  /** Who planned it, as "you" or a name. */
  by: string;
  nameOf: (userId: string) => string;
  isAdmin: boolean;
  onOpen?: () => void;
  onChanged?: () => void;
  /** Whom it is with. */
  where?: string;
};

/** A planned call, with what one can do about it. There are no plans yet, so there is nothing to draw. */
export function PlanCard(_props: Props) {
  return null;
}
