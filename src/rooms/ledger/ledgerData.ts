import { reported } from '@/backend/client/report';
import { notePhotoPaths, readPhotoPaths } from '@/backend/media/personPhotos';
import { signedUrl } from '@/backend/media/signedAddresses';
import { readExact, readLedger } from './presenceData';
import { roomPeople } from '../members';
import type { RoomPerson } from '../room';
import { readMemberChoices } from '../sharing';
import type { LedgerEntry } from './ledgerEntry';

/** A room's members as screens show them. Where their photos can't be had, those already `shown` stay. */
export async function readEntries(roomId: string, shown: readonly LedgerEntry[]): Promise<LedgerEntry[]> {
  const [ledger, people, choices, fixes] = await Promise.all([
    readLedger(roomId),
    roomPeople(roomId),
    readMemberChoices(roomId).catch(reported('rooms.choices')),
    readExact(roomId).catch(reported('rooms.exact')),
  ]);
  const photos = await photosOf(people).catch(reported('rooms.photos'));
  const personBy = new Map(people.map((person) => [person.memberId, person]));
  const shownPhotos = new Map(shown.map(({ userId, photoUri }) => [userId, photoUri]));
  return ledger.map((entry) => {
    const person = personBy.get(entry.memberId);
    const choice = choices?.get(entry.memberId);
    return {
      ...entry,
      photoUri: (person && (photos ?? shownPhotos).get(person.userId)) ?? null,
      userId: person?.userId ?? null,
      isSelf: person?.isSelf ?? false,
      shares: choice?.shares ?? null,
      batteryMode: choice?.batteryMode,
      exact: fixes ? (fixes.get(entry.memberId) ?? null) : undefined,
    };
  });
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
