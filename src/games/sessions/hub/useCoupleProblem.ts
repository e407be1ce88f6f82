import { humanError } from '@/backend/client/humanError';
import { useCouple } from '@/couples/room/CoupleContext';
import { refusalLine } from '../model/refusals';

/** Why a couple's game can't begin now, other than by what its start answers. */
export function useCoupleProblem(): string | null {
  const { phase, error } = useCouple();
  if (phase === 'waiting' || phase === 'none') return refusalLine({ message: 'no_partner_yet' });
  return phase === 'error' ? humanError(error, "We couldn't load your couples room. Try again.") : null;
}
