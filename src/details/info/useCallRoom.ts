import { router } from 'expo-router';
import { useCalls } from '@/calls/CallContext';
import type { CallTarget } from '@/calls/callTarget';
import { useCallNotice } from '@/circles/people/personCalls';

/** Calls from an info screen, and why the last one came to nothing. */
export function useCallRoom(roomId: string | null) {
  const { dial } = useCalls();
  return {
    notice: useCallNotice(roomId),
    async call(target: CallTarget, kind: 'audio' | 'video') {
      if ((await dial(target, kind)) !== 'ringing') return;
      router.navigate(target.group ? '/call/group' : `/call/${kind}`);
    },
  };
}
