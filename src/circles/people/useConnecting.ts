import { useEffect, useState } from 'react';
import { eachTimeOnline } from '@/backend/client/online';
import { report } from '@/backend/client/report';
import { useFailure } from '@/backend/client/useFailure';
import { useRoomStores } from '@/rooms/RoomsContext';
import { FLOWS } from '@/ui/flows/flows';
import { useFinishFlow } from '@/ui/flows/useFinishFlow';
import { useBusy } from '@/ui/useBusy';
import { type CodeOwner, peekCode, requestConnection, respond, withdrawConnection } from '@/rooms/people/connections';
import { REQUEST_GONE } from '../joinLines';
import { personalCodeOf, SHORTEST_CODE } from './personalCode';

const SENT = {
  connected: "They'd already asked you, so you're now connected.",
  already: "You're already connected.",
  requested: 'Request sent. You can chat once they accept.',
} as const;

/**
 * The request that the user writes, and what is said of it and of every answer on the page. `people` is how many they are
 * connected with.
 */
export function useConnecting(firstCode: string, people: number) {
  const { refresh } = useRoomStores();
  const finish = useFinishFlow();
  const [code, setCode] = useState(() => personalCodeOf(firstCode));
  const [linkedCode] = useState(code);
  const [owner, setOwner] = useState<CodeOwner | 'unread' | null>(linkedCode ? 'unread' : null);
  const [status, setStatus] = useState<{ line: string; people: number } | null>(null);
  const [error, setError] = useFailure();

  useEffect(() => {
    if (!linkedCode) return;
    let isRead = false;
    return eachTimeOnline(async () => {
      if (isRead) return; // a code that nobody has counts as a guess each time
      try {
        const peeked = await peekCode(linkedCode);
        isRead = true;
        setOwner(peeked.ok ? peeked.owner : null);
      } catch (failure) {
        report(failure, 'people.peek');
        setOwner((known) => (known === 'unread' ? null : known)); // the code stands in its field all the same
      }
    });
  }, [linkedCode]);

  async function send(): Promise<void> {
    setStatus(null);
    setError(null);
    const asked = await requestConnection(code);
    if (!asked.ok) return setError(asked.message);
    setCode('');
    setStatus({ line: SENT[asked.result], people });
    await refresh();
  }
  const { busy: sending, press } = useBusy(send);

  /** Gives what the step answers; nothing when it has failed. */
  async function act<Answer>(step: () => Promise<Answer>): Promise<Answer | undefined> {
    setError(null);
    try {
      const answer = await step();
      await refresh();
      return answer;
    } catch (failure) {
      report(failure, 'people.act');
      setError("That didn't work. Nothing changed. Try again.");
    }
  }

  const isAnswered = status?.line === SENT.requested && people > status.people;
  const isOpen = owner === 'unread' || owner?.standing === 'new';
  return {
    code,
    /** Whose link was followed, until the user has asked them or typed another code. */
    linked: isOpen && code === linkedCode ? owner : null,
    status: isAnswered ? null : status?.line,
    error,
    sending,

    type(typed: string): void {
      setCode(typed);
      setError(null);
    },

    ask(): void {
      if (code.length >= SHORTEST_CODE) press();
    },

    async accept(connectionId: string): Promise<void> {
      const roomId = await act(() => respond(connectionId, true));
      if (roomId) finish(`/thread/${roomId}`, FLOWS.addPerson);
      if (roomId === null) setError(REQUEST_GONE);
    },

    decline: (connectionId: string) => act(() => respond(connectionId, false)),
    withdraw: (connectionId: string) => act(() => withdrawConnection(connectionId)),
  };
}

export type Connecting = ReturnType<typeof useConnecting>;
