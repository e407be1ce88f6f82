/*
 * Turns a pressed action of a person's view into navigation, a call or a change of the connection,
 * and keeps the sentence to show when that fails. `run` is the way in: it clears the last failure,
 * lets `act` choose the path, and turns whatever is thrown into a report and a line for the user.
 * Refusals that come back as an answer take another way, as the return value of
 * `changeConnection`.
 */
import { type Href, router } from 'expo-router';
import { useState } from 'react';
import { report } from '@/backend/client/report';
import { useRoomStores } from '@/rooms/RoomsContext';
import { requestFromMember, respond, withdrawConnection } from '@/rooms/people/connections';
import { NOTHING_CHANGED, REQUEST_GONE } from '../joinLines';
import type { PersonActionKey, PersonView } from '../personView';
import { useCallNotice, useCallPerson } from './personCalls';

export type Person = {
  view: PersonView;
  name: string;
  userId: string;
  /** Until when they have gone dark. */
  darkUntil?: string | null;
};

/** Runs what a person's view offers. `error` is why the last action came to nothing. */
export function usePersonActions({ view, name, userId, darkUntil = null }: Person) {
  const { refresh } = useRoomStores();
  const call = useCallPerson();
  const notice = useCallNotice(view.callRoom);
  const [failure, setFailure] = useState<string | null>(null);

  async function act(key: PersonActionKey): Promise<void> {
    const { callRoom, messageHref, connectionId } = view;
    if (key === 'message') {
      if (messageHref) router.navigate(messageHref as Href);
    } else if (key === 'voice' || key === 'video') {
      // The empty id only satisfies the type: without a `callRoom` the next line doesn't dial.
      const target = { id: callRoom ?? '', name, toUser: userId, darkUntil };
      if (callRoom) await call(target, key === 'voice' ? 'audio' : 'video');
    } else {
      // A request goes by `userId` and may have no connection yet. The other three keys are
      // offered by `personView` only along with a connection, so their id is there.
      setFailure(await changeConnection(key, userId, connectionId ?? ''));
      // Also runs after a refusal, so that a request that is gone can leave the list. If the
      // change throws, this is skipped.
      await refresh();
    }
  }

  async function run(key: PersonActionKey): Promise<void> {
    setFailure(null);
    try {
      await act(key);
    } catch (error) {
      report(error, `personActions.${key}`);
      setFailure(failureLine(key, name));
    }
  }

  // A failure of the last action goes before the notice of a call, which lives in a shared store
  // and isn't cleared by `run`.
  return { run, error: failure ?? notice };
}

/**
 * A new action key lands in here unless it is excluded. It then needs a branch of its own in
 * `changeConnection`, whose last step takes any key but `accept` for a no.
 */
type Change = Exclude<PersonActionKey, 'message' | 'voice' | 'video'>;

/** Answers a sentence when nothing came of it. */
async function changeConnection(key: Change, userId: string, connectionId: string): Promise<string | null> {
  if (key === 'request') {
    const asked = await requestFromMember(userId);
    return asked.ok ? null : asked.message;
  }
  if (key === 'withdraw') {
    await withdrawConnection(connectionId);
    return null;
  }
  const roomId = await respond(connectionId, key === 'accept');
  return key === 'accept' && roomId === null ? REQUEST_GONE : null; // a yes opens a room
}

function failureLine(key: PersonActionKey, name: string): string {
  switch (key) {
    case 'request':
      return `We couldn't send ${name} a request. Try again.`;
    case 'withdraw':
      return "Your request wasn't withdrawn. Try again.";
    case 'accept':
    case 'decline':
      return NOTHING_CHANGED;
    default:
      return `We couldn't call ${name}. Try again.`;
  }
}
