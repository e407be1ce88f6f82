import { router } from 'expo-router';
import { type CallTarget, useCalls } from '@/calls/CallContext';
import { useStore } from '@/store';

/** Calls from an info screen, and why the last one came to nothing. */
export function useCallRoom(roomId: string | null) {
  const { dial, notice } = useCalls();
  const last = useStore(notice);
  return {
    notice: last && last.id === roomId ? last.text : null,
    async call(target: CallTarget, kind: 'audio' | 'video') {
      if ((await dial(target, kind)) !== 'ringing') return;
      router.navigate(target.group ? '/call/group' : `/call/${kind}`);
    },
  };
}
