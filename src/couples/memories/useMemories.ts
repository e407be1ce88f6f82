/*
 * Loads what the memories screen shows and lets the user delete a kept memory. Each time the
 * screen comes to the front two reads start side by side: the kept memories, whose failure becomes
 * `error`, and the three sources of traces, whose failures become one `failed` flag. They fill
 * separate state, so either can show before the other. A deletion doesn't edit the list but asks
 * for a new read.
 */
import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';
import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { eachTimeOnline } from '@/backend/client/online';
import { report } from '@/backend/client/report';
import { readChatPrefs } from '@/backend/data/chatPrefs';
import { readRoomHistory } from '@/backend/data/messages';
import type { Message } from '@/backend/models/message';

import { readHidden } from '@/rooms/hiddenMessages';
import { visibleMessages } from '@/rooms/thread/disappearing';
import { readHistory } from '@/watch/data/sessions';
import { itemTitle } from '@/watch/rules/items';
import { type CoupleMemory, forgetMemory, readMemories } from '../data/memories';
import { readPlans } from '../data/plans';
import { type Ids, type MemoryTrace, photoTraces, planTraces, watchTraces } from './memoryTraces';

type Together = {
  traces: MemoryTrace[];
  /** The messages of the chat that still show there. */
  messages: Message[];
  /** Something of it couldn't be read. */
  failed: boolean;
};

/** What the couple keeps and what they did together, read anew whenever the screen comes to the front. */
export function useMemories(roomId: string, { me, memberId }: Ids) {
  // Null until the first read succeeds, which tells "not loaded yet" from an empty list. A later
  // read that fails leaves the old memories in place.
  const [kept, setKept] = useState<CoupleMemory[] | null>(null);
  const [together, setTogether] = useState<Together | null>(null);
  const [error, setError] = useFailure();
  // A counter whose value means nothing. Raising it makes a new callback, and so the focus effect
  // runs again.
  const [asked, setAsked] = useState(0);
  useFocusEffect(
    useCallback(() => {
      // Turned off on leaving the screen or when the ids change, so that a slow answer for the old
      // room can't overwrite the new one's state.
      let isCurrent = true;
      async function readKept() {
        try {
          const memories = await readMemories(roomId);
          if (!isCurrent) return;
          setKept(memories);
          // Also clears a message left by a failed deletion.
          setError(null);
        } catch (failure) {
          report(failure, 'couples.memories.read');
          if (isCurrent) setError(humanError(failure, "We couldn't load your memories. Try again."));
        }
      }
      const release = eachTimeOnline(() => {
        void readKept();
        // Needs no catch for failed reads, as `readTogether` settles them itself and reports them
        // through `failed`.
        void readTogether(roomId, { me, memberId }).then((found) => isCurrent && setTogether(found));
      });
      return () => {
        release();
        isCurrent = false;
      };
      // the last only asks for another read
    }, [roomId, me, memberId, asked]),
  );

  /** Answers whether it is gone. */
  async function forget(memory: CoupleMemory): Promise<boolean> {
    try {
      await forgetMemory(memory);
    } catch (failure) {
      report(failure, 'couples.memories.forget');
      setError("That memory wasn't deleted. Try again.");
      return false;
    }
    // The card stays until the new read arrives.
    setAsked((count) => count + 1);
    return true;
  }

  return { kept, together, error, forget };
}

/** From three places, each of which may fail alone. */
async function readTogether(roomId: string, ids: Ids): Promise<Together> {
  // The chat counts as one source: if the history or the hidden list can't be read, it gives no
  // photos at all. Missing preferences don't stop it and count as null.
  const [watched, plans, chat] = await Promise.allSettled([
    readHistory(roomId),
    readPlans(roomId),
    Promise.all([readRoomHistory(roomId), readChatPrefs(roomId).catch(() => null), readHidden(roomId)]),
  ]);
  let failed = false;
  function found<Value, None>(read: PromiseSettledResult<Value>, none: None, where: string): Value | None {
    if (read.status === 'fulfilled') return read.value;
    report(read.reason, where);
    failed = true;
    return none;
  }
  // Ahead of the plans, which take their pictures from it.
  const fromWatch = watchTraces(found(watched, [], 'couples.memories.watch'), ids, itemTitle);
  const fromPlans = planTraces(found(plans, [], 'couples.memories.plans'), ids, fromWatch);
  const [history, prefs, hidden] = found(chat, [[], null, []] as const, 'couples.memories.chat');
  // One view with one `now` for both uses below, so the messages and the photo traces agree on
  // what has expired.
  const view = { now: new Date(), clearedBefore: prefs?.clearedBefore, hidden };
  const messages = visibleMessages(history, view);
  return { traces: [...fromWatch, ...fromPlans, ...photoTraces(messages, ids, view)], messages, failed };
}
