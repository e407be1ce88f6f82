import { useEffect, useState } from 'react';
import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { report } from '@/backend/client/report';
import { useRoomStores } from '@/rooms/RoomsContext';
import { answerLine, NOTHING_CHANGED } from '../joinLines';
import { answerJoinRequest, type JoinRequest } from '../joinRequests';
import { useJoinRequests } from './useFreshList';

export type RequestListProps = {
  /** Shows only the requests for this room. */
  roomId?: string;
  /** Shows only this request. */
  only?: string;
  /** What to say when nothing waits. */
  empty?: string;
  /** And when that couldn't be read. */
  unread?: string;
  /** Somebody was let in, and the user's rooms were read again. */
  onJoined?: (request: JoinRequest) => void;
  /** A request was answered, here or before by somebody else, who may have let them in. */
  onAnswered?: () => void;
  /** Hears how many there are, once that is known. */
  onCount?: (count: number) => void;
};

/** The requests that the user may answer, and how the last answer went. */
export function useRequestAnswers({ roomId, only, onJoined, onAnswered, onCount }: RequestListProps) {
  const { list, isUnread, load } = useJoinRequests(roomId, only);
  const { refresh } = useRoomStores();
  const [said, setSaid] = useState<string | null>(null);
  const [error, setError] = useFailure();
  const count = list?.length;
  useEffect(() => {
    if (count !== undefined) onCount?.(count);
  }, [count]);

  async function answer(request: JoinRequest, accept: boolean): Promise<void> {
    setSaid(null);
    setError(null);
    try {
      const { outcome } = await answerJoinRequest(request.id, accept);
      const isRefused = outcome === 'declined';
      setSaid(isRefused ? 'You said not now. They can ask again with a code.' : answerLine(outcome, request));
      if (outcome === 'joined') {
        await refresh();
        onJoined?.(request);
      }
      onAnswered?.();
      void load();
    } catch (failure) {
      report(failure, 'joinRequests.answer');
      setError(humanError(failure, NOTHING_CHANGED));
    }
  }

  return { list, isUnread, said, error, answer };
}
