import { reported } from '@/backend/client/report';
import { heldPhotoOf, notePhotoPaths, readPhotoPaths } from '@/backend/media/personPhotos';
import { signedUrl } from '@/backend/media/signedAddresses';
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
  return { entries, withPhotos: withPhotos(entries, people).catch(reported('rooms.photos')) };
}

/** Until when one of a room's members has gone dark, if they have. */
export async function readDarkUntil(roomId: string, userId: string): Promise<string | null> {
  const [ledger, people] = await Promise.all([readLedger(roomId), roomPeople(roomId)]);
  const person = people.find((one) => one.userId === userId);
  return ledger.find(({ memberId }) => memberId === person?.memberId)?.darkUntil ?? null;
}

async function withPhotos(entries: LedgerEntry[], people: readonly RoomPerson[]): Promise<LedgerEntry[] | null> {
  const photos = await photosOf(people);
  const photoOf = ({ userId }: LedgerEntry) => (userId && photos.get(userId)) || null;
  if (entries.every((entry) => entry.photoUri === photoOf(entry))) return null;
  return entries.map((entry) => ({ ...entry, photoUri: photoOf(entry) }));
}

/** The addresses of their photos, by user id. */
async function photosOf(people: readonly RoomPerson[]): Promise<Map<string, string | null>> {
  const ids = people.map(({ userId }) => userId);
  const read = await readPhotoPaths(ids);
  const paths = ids.map((id) => [id, read[id] ?? null] as const);
  notePhotoPaths(Object.fromEntries(paths));
  const sign = async ([id, path]: (typeof paths)[number]) => [id, path && (await signedUrl('avatars', path))] as const;
  return new Map(await Promise.all(paths.map(sign)));
}
