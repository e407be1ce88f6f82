import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';
import { eachTimeOnline } from '@/backend/client/online';
import { reported } from '@/backend/client/report';
import { peopleByRoom } from './members';
import type { RoomPerson } from './room';

type People = Readonly<Record<string, RoomPerson[]>>;

/** Whose faces stand for a room: everybody's but the user's own. */
export const facesOf = (people: readonly RoomPerson[] = []): readonly RoomPerson[] =>
  people.filter(({ isSelf }) => !isSelf);

/** The people of these rooms by room id, read anew whenever the screen comes to the front or the phone back online. */
export function useCirclePeople(roomIds: readonly string[]): People {
  const [people, setPeople] = useState<People>({});
  const key = roomIds.join(',');
  useFocusEffect(
    useCallback(() => {
      let isWanted = true;
      async function read() {
        const found = key === '' ? [] : await peopleByRoom();
        if (isWanted) setPeople(Object.fromEntries(found));
      }
      const release = eachTimeOnline(() => read().catch(reported('you.circlePeople')));
      return () => {
        isWanted = false;
        release();
      };
    }, [key]),
  );
  return people;
}
