import { router } from 'expo-router';
import { report } from '@/backend/client/report';
import { useCalls } from '@/calls/CallContext';
import type { CallTarget } from '@/calls/callTarget';

/** Calls somebody in the direct room of the two, or opens their chat when no call comes about. */
export function useAudioCall(where: string): (target: CallTarget) => Promise<void> {
  const { dial } = useCalls();
  return async (target) => {
    try {
      const outcome = await dial(target, 'audio');
      if (outcome === 'ringing') router.navigate('/call/audio');
      if (outcome === 'failed') router.navigate(`/thread/${target.id}`);
    } catch (error) {
      report(error, where);
    }
  };
}
