/*
 * Ties a room's chat to a React component. One chat is held in state, swapped when `roomId`
 * changes, started while its room is a real one, and its stores are read into the flat
 * `ThreadState` the screen uses. Sending goes through the chat's outbox, and is switched off by
 * handing on null in place of its `add`.
 */
import { useEffect, useState } from 'react';
import { useOnline } from '@/backend/client/online';
import { useStore } from '@/store';
import { isRealRoom } from '../realRoom';
import { openChat } from './openChat';
import type { Outbox } from './outbox';
import { queueAttachments, queuePhoto, queueText, queueVoice } from './queueing';
import type { ThreadState } from './threadState';

type Sending = Pick<ThreadState, 'send' | 'sendPhoto' | 'sendVoice' | 'sendAttachments'>;

function sendingBy(add: Outbox['add'] | null): Sending {
  // Null comes in when `add` is null, since `add && …` stops there, and the answer is then false.
  // A queueing that fails rejects for the caller.
  async function queued(work: Promise<void> | null) {
    await work;
    return work !== null;
  }
  return {
    send: (text, replyTo) => add !== null && queueText(add, text, replyTo),
    sendPhoto: (uri) => queued(add && queuePhoto(add, uri)),
    sendVoice: (uri, seconds, peaks) => queued(add && queueVoice(add, uri, seconds, peaks)),
    sendAttachments: (picked) => queued(add && queueAttachments(add, picked)),
  };
}

/**
 * The chat of a room, for as long as the screen shows it. While `myMemberId`, the user's membership there, isn't known,
 * nothing can be sent.
 */
export function useThread(roomId: string, myMemberId: string | null | undefined): ThreadState {
  const [chat, setChat] = useState(() => openChat(roomId));
  // Setting state during render makes React render again before it paints. This pass still holds
  // the old chat, which is why `chat.roomId` is asked below and not `roomId`.
  if (chat.roomId !== roomId) setChat(openChat(roomId));
  const { thread, outbox } = chat;
  const isReal = isRealRoom(chat.roomId);

  useEffect(() => (isReal ? chat.start() : undefined), [chat, isReal]);
  useEffect(() => {
    if (myMemberId) outbox.join(myMemberId);
  }, [outbox, myMemberId]);

  const sending = sendingBy(isReal && myMemberId ? outbox.add : null); // the same while messages come and go
  const reading = useStore(thread.state);
  return {
    ...reading,
    loading: isReal && reading.loading,
    online: useOnline(),
    outbox: useStore(outbox.items).filter(({ discarded }) => !discarded),
    ...sending,
    retry: outbox.retry,
    discard: outbox.discard,
    loadOlder: thread.loadOlder,
    eraseForEveryone: thread.eraseForEveryone,
  };
}
