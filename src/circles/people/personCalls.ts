import { router } from 'expo-router';
import { useCalls } from '@/calls/CallContext';
import type { CallTarget } from '@/calls/callTarget';
import { useStore } from '@/store';

/** Calls somebody, and goes to the call once it rings. Why it doesn't, `useCallNotice` tells. */
export function useCallPerson() {
  const { dial } = useCalls();
  return async (target: CallTarget, kind: 'audio' | 'video'): Promise<void> => {
    if ((await dial(target, kind)) === 'ringing') router.navigate(`/call/${kind}`);
  };
}

/** What there is to say of the last try to call in that room. */
export function useCallNotice(roomId: string | null): string | null {
  const notice = useStore(useCalls().notice);
  return notice !== null && notice.id === roomId ? notice.text : null;
}
