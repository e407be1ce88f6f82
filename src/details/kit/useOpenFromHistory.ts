/*
 * Reads the people of a room through eachTimeOnline and hands them, with the messages, to the
 * attachment opener; the function it returns finds a message by its id and runs what the opener
 * gives back, if that is anything.
 */
import { useEffect, useState } from 'react';
import { eachTimeOnline } from '@/backend/client/online';
import { reported } from '@/backend/client/report';
import type { Message } from '@/backend/models/message';
import { useOpenAttachment } from '@/conversation/attach/useOpenAttachment';
import { roomPeople } from '@/rooms/members';
import type { RoomPerson } from '@/rooms/room';

/**
 * One shared array, so that the opener gets the same reference on each render without messages.
 */
const NONE: readonly Message[] = [];

/** Opens what a message holds, beside all the others of the chat. */
export function useOpenFromHistory(roomId: string | null, messages: readonly Message[] | null) {
  const [people, setPeople] = useState<RoomPerson[]>([]);
  useEffect(() => {
    if (!roomId) return;
    let isCurrent = true;
    const take = (found: RoomPerson[]) => isCurrent && setPeople(found);
    const release = eachTimeOnline(() => roomPeople(roomId).then(take, reported('chatInfo.people')));
    return () => {
      release();
      isCurrent = false;
    };
  }, [roomId]);
  const openerOf = useOpenAttachment(roomId ?? '', messages ?? NONE, people);
  return (messageId: string): void => openerOf((messages ?? NONE).find(({ id }) => id === messageId))?.();
}
