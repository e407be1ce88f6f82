import { router } from 'expo-router';
import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { report } from '@/backend/client/report';
import { useGoTo } from '@/ui/flows/useGoTo';
import { useCalls } from '../CallContext';
import type { CallPlan } from '../callPlan';
import { answerPlan, cancelScheduled } from '../callPlans';
import type { PlanDeed } from './PlanButton';
import { tooLate } from './planRules';

/** Opens the screen on which the user answers with another time. */
export const suggestAnother = ({ roomId, id }: CallPlan) =>
  router.push({ pathname: '/call/schedule', params: { room: roomId, counter: id } });

/** Does what was pressed; `act` answers whether that went well. */
export function usePlanActions(plan: CallPlan, where: string, onChanged?: () => void) {
  const { joinPlan, notice, dismissNotice } = useCalls();
  const [error, setError] = useFailure();
  const goTo = useGoTo();

  async function join(): Promise<boolean> {
    if (plan.kind === 'watch') {
      goTo({ pathname: '/couples', params: { place: 'watch' } }); // nobody else plans such an evening
      return true;
    }
    const answer = await joinPlan(plan); // which opens the call's own screen
    const said = notice.get();
    if (answer === 'failed') setError(said?.settings ? said.text : "The call didn't start. Try again.");
    if (answer === 'dark') {
      setError(said?.text ?? null); // said here, where the button is
      dismissNotice();
    }
    return answer === 'ringing';
  }

  async function act(deed: PlanDeed): Promise<boolean> {
    setError(null);
    try {
      if (deed === 'join') return await join();
      if (deed === 'cancel') await cancelScheduled(plan.id);
      else setError(tooLate(deed, await answerPlan(plan.id, deed)));
      onChanged?.();
      return true;
    } catch (failure) {
      report(failure, `${where}.${deed}`);
      setError(humanError(failure, "That didn't go through. Nothing changed. Try again."));
      return false;
    }
  }
  return { act, error };
}
