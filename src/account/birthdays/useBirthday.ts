/*
 * Gives components a birthday as state: somebody's, those of a room's people, or the user's own.
 * Each hook reads through `eachTimeOnline` inside an effect, reports a failure, and ignores
 * answers that come after its release. Only the hook for one person listens for forgotten
 * birthdays; the user's own is read again through `reload`.
 */
import { useEffect, useState } from 'react';
import { eachTimeOnline } from '@/backend/client/online';
import { reported } from '@/backend/client/report';
import type { Birthday } from './birthdayRules';
import { birthdayOf, knownBirthday, myBirthday, onBirthdaysForgotten, roomBirthdays } from './birthdays';

/** Somebody's birthday; null when there is none, undefined until it is known. */
export function useBirthday(userId: string | null | undefined): Birthday | null | undefined {
  const [read, setRead] = useState<{ of: string; birthday: Birthday | null }>();
  useEffect(() => {
    if (!userId) return;
    // Numbers the reads, because they can overlap: if the second starts while the first is under
    // way, only the second may set the state.
    let latest = 0;
    const load = async () => {
      const mine = ++latest;
      // A failure is reported and then counts as no birthday, so the component doesn't wait for
      // ever.
      const birthday = await birthdayOf(userId).catch((error: unknown) => {
        reported('birthday.of')(error);
        return null;
      });
      if (mine === latest) setRead({ of: userId, birthday });
    };
    const releases = [eachTimeOnline(load), onBirthdaysForgotten(() => void load())];
    return () => {
      // No read carries this number, so an answer after the release sets nothing.
      latest = Infinity;
      releases.forEach((release) => release());
    };
  }, [userId]);
  if (!userId) return null;
  // Right after `userId` changes, `read` still belongs to the person before. The cache fills the
  // gap, even with an old answer.
  return read?.of === userId ? read.birthday : knownBirthday(userId);
}

const NONE: ReadonlyMap<string, Birthday> = new Map();

/** The birthdays of a room's people, by user id. */
export function useRoomBirthdays(roomId: string | null | undefined): ReadonlyMap<string, Birthday> {
  const [birthdays, setBirthdays] = useState(NONE);
  useEffect(() => {
    if (!roomId) return;
    let isWanted = true;
    const take = (found: ReadonlyMap<string, Birthday>) => isWanted && setBirthdays(found);
    const release = eachTimeOnline(() => roomBirthdays(roomId).then(take, reported('birthday.room')));
    return () => {
      isWanted = false;
      release();
    };
  }, [roomId]);
  return birthdays;
}

/** The user's own birthday, with its year; undefined until it is known. Whoever saves a new one calls `reload`. */
export function useMyBirthday(): { birthday: Birthday | null | undefined; reload: () => void } {
  const [birthday, setBirthday] = useState<Birthday | null>();
  const [asked, setAsked] = useState(0);
  // Made once, so `reload` stays the same function across renders. Raising `asked` restarts the
  // effect, which releases the old read and begins a new one.
  const [reload] = useState(() => () => setAsked((count) => count + 1));
  useEffect(() => {
    let isWanted = true;
    const take = (found: Birthday | null) => isWanted && setBirthday(found);
    const release = eachTimeOnline(() =>
      myBirthday().then(take, (error: unknown) => {
        reported('birthday.mine')(error);
        // Undefined becomes null to end the waiting, while a birthday that is already known stays.
        if (isWanted) setBirthday((known) => known ?? null);
      }),
    );
    return () => {
      isWanted = false;
      release();
    };
  }, [asked]);
  return { birthday, reload };
}
