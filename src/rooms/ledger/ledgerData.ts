import { reported } from '@/backend/client/report';
import { heldPhotoOf, notePhotoPaths, readPhotoPaths } from '@/backend/media/personPhotos';
import { signMedia } from '@/backend/media/signedAddresses';
import { roomPeople } from '../members';
import type { RoomPerson } from '../room';
import { readMemberChoices } from '../sharing';
import type { LedgerEntry } from './ledgerEntry';
import { readExact, readLedger } from './presenceData';

export type LedgerRead = {
  /** With the photos that are held. */
  entries: LedgerEntry[];
  /** The same once their photos have been asked for, which takes two more ways; null when that brings nothing new. */
  withPhotos: Promise<LedgerEntry[] | null | void>;
};

/** A room's members as screens show them. */
export async function readEntries(roomId: string): Promise<LedgerRead> {
  const [ledger, people, choices, fixes] = await Promise.all([
    readLedger(roomId),
    roomPeople(roomId),
    readMemberChoices(roomId).catch(reported('rooms.choices')),
    readExact(roomId).catch(reported('rooms.exact')),
  ]);
  const personBy = new Map(people.map((person) => [person.memberId, person]));
  const entries = ledger.map((entry) => {
    const person = personBy.get(entry.memberId);
    const choice = choices?.get(entry.memberId);
    return {
      ...entry,
      photoUri: person ? heldPhotoOf(person.userId) : null,
      userId: person?.userId ?? null,
      isSelf: person?.isSelf ?? false,
      shares: choice?.shares ?? null,
      batteryMode: choice?.batteryMode,
      exact: fixes ? (fixes.get(entry.memberId) ?? null) : undefined,
    };
  });
  const shown = new Set(ledger.filter(({ photoUri }) => photoUri).map(({ memberId }) => memberId));
  return { entries, withPhotos: withPhotos(entries, people, shown).catch(reported('rooms.photos')) };
}

/** Until when one of a room's members has gone dark, if they have. */
export async function readDarkUntil(roomId: string, userId: string): Promise<string | null> {
  const [ledger, people] = await Promise.all([readLedger(roomId), roomPeople(roomId)]);
  const person = people.find((one) => one.userId === userId);
  return ledger.find(({ memberId }) => memberId === person?.memberId)?.darkUntil ?? null;
}

async function withPhotos(
  entries: LedgerEntry[],
  people: readonly RoomPerson[],
  shown: ReadonlySet<string>,
): Promise<LedgerEntry[] | null> {
  const photos = await photosOf(people, shown);
  const photoOf = ({ userId }: LedgerEntry) => (userId && photos.get(userId)) || null;
  if (entries.every((entry) => entry.photoUri === photoOf(entry))) return null;
  return entries.map((entry) => ({ ...entry, photoUri: photoOf(entry) }));
}

/**
 * The addresses of their photos, by user id. Who shows theirs not to this room may have shown it until now, so the
 * address that is held counts for nothing: another room that both are in decides.
 */
async function photosOf(
  people: readonly RoomPerson[],
  shown: ReadonlySet<string>,
): Promise<Map<string, string | null>> {
  const read = await readPhotoPaths(people.map(({ userId }) => userId));
  const photos = people.map(({ userId, memberId }) => {
    const path = read[userId] ?? null;
    return { userId, path, isDoubtful: path !== null && !shown.has(memberId) };
  });
  const note = (some: typeof photos) => notePhotoPaths(Object.fromEntries(some.map((one) => [one.userId, one.path])));
  note(photos.filter(({ isDoubtful }) => !isDoubtful));
  const signed = await Promise.all(
    photos.map(async (photo) => {
      const answer = photo.path && (await signMedia('avatars', photo.path, { fresh: photo.isDoubtful }));
      return { ...photo, path: answer === 'refused' ? null : photo.path, answer };
    }),
  );
  note(signed.filter(({ isDoubtful, answer }) => isDoubtful && answer !== 'failed'));
  return new Map(
    signed.map(({ userId, answer }) => [userId, answer && typeof answer === 'object' ? answer.url : null]),
  );
}
