import { useEffect, useState } from 'react';
import { reported } from '@/backend/client/report';
import type { Birthday } from './birthdayRules';
import { birthdayOf, knownBirthday, myBirthday, onBirthdaysForgotten, roomBirthdays } from './birthdays';

/** Somebody's birthday; null when there is none, undefined until it is known. */
export function useBirthday(userId: string | null | undefined): Birthday | null | undefined {
  const [read, setRead] = useState<{ of: string; birthday: Birthday | null }>();
  useEffect(() => {
    if (!userId) return;
    let latest = 0;
    const load = async () => {
      const mine = ++latest;
      const birthday = await birthdayOf(userId).catch((error: unknown) => {
        reported('birthday.of')(error);
        return null;
      });
      if (mine === latest) setRead({ of: userId, birthday });
    };
    void load();
    const release = onBirthdaysForgotten(() => void load());
    return () => {
      latest = Infinity;
      release();
    };
  }, [userId]);
  if (!userId) return null;
  return read?.of === userId ? read.birthday : knownBirthday(userId);
}

const NONE: ReadonlyMap<string, Birthday> = new Map();

/** The birthdays of a room's people, by user id. */
export function useRoomBirthdays(roomId: string | null | undefined): ReadonlyMap<string, Birthday> {
  const [birthdays, setBirthdays] = useState(NONE);
  useEffect(() => {
    if (!roomId) return;
    let isWanted = true;
    roomBirthdays(roomId).then((found) => isWanted && setBirthdays(found), reported('birthday.room'));
    return () => void (isWanted = false);
  }, [roomId]);
  return birthdays;
}

/** The user's own birthday, with its year; undefined until it is known. Whoever saves a new one calls `reload`. */
export function useMyBirthday(): { birthday: Birthday | null | undefined; reload: () => void } {
  const [birthday, setBirthday] = useState<Birthday | null>();
  const [asked, setAsked] = useState(0);
  const [reload] = useState(() => () => setAsked((count) => count + 1));
  useEffect(() => {
    let isWanted = true;
    const take = (found: Birthday | null) => isWanted && setBirthday(found);
    myBirthday().then(take, (error: unknown) => {
      reported('birthday.mine')(error);
      take(null);
    });
    return () => void (isWanted = false);
  }, [asked]);
  return { birthday, reload };
}
