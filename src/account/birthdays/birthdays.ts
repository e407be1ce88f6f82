import { ask } from '@/backend/client/ask';
import { currentUserId } from '@/backend/client/currentUser';
import { supabase } from '@/backend/client/supabase';
import { createOwnedStore } from '@/backend/data/owner';
import type { Birthday } from './birthdayRules';

export const BIRTHDAY_CACHE_MS = 300_000;

type Answers = Map<string, { at: number; birthday: Birthday | null }>;

const nothingAsked = () => ({
  answers: new Map() as Answers,
  underWay: new Map<string, Promise<Birthday | null>>(),
});

/** Replaced as a whole when birthdays have to be asked for anew, so that a late answer finds no way back. */
const asked = createOwnedStore(nothingAsked);

/** Null for no row, and for one without a day. */
export function toBirthday(row: { month: unknown; day: unknown; year: unknown } | null | undefined): Birthday | null {
  if (typeof row?.month !== 'number' || typeof row.day !== 'number') return null;
  return { month: row.month, day: row.day, year: typeof row.year === 'number' ? row.year : null };
}

/** What was last known of a person's birthday, however old; undefined when nothing is. */
export const knownBirthday = (userId: string): Birthday | null | undefined => asked.get().answers.get(userId)?.birthday;

/** A person's birthday, null when they have none. Everybody who asks at once shares one read. */
export async function birthdayOf(userId: string): Promise<Birthday | null> {
  const { answers, underWay } = asked.get();
  const known = answers.get(userId);
  if (known && Date.now() - known.at < BIRTHDAY_CACHE_MS) return known.birthday;
  const read = underWay.get(userId) ?? readBirthday(userId, answers).finally(() => underWay.delete(userId));
  underWay.set(userId, read);
  return read;
}

async function readBirthday(userId: string, into: Answers): Promise<Birthday | null> {
  const rows = await ask(supabase.rpc('birthday_of', { p_user: userId }));
  const birthday = toBirthday(rows?.[0]);
  into.set(userId, { at: Date.now(), birthday });
  return birthday;
}

/** The birthdays of a room's people, by user id. Who has none is left out. */
export async function roomBirthdays(roomId: string): Promise<Map<string, Birthday>> {
  const { answers } = asked.get();
  const found = new Map<string, Birthday>();
  for (const row of (await ask(supabase.rpc('room_birthdays', { p_room: roomId }))) ?? []) {
    const birthday = toBirthday(row);
    if (!birthday) continue;
    found.set(row.user_id, birthday);
    answers.set(row.user_id, { at: Date.now(), birthday });
  }
  return found;
}

/** The user's own, with the year that nobody else sees. */
export async function myBirthday(): Promise<Birthday | null> {
  const me = await currentUserId();
  if (!me) return null;
  return toBirthday(await ask(supabase.from('birthdays').select('month, day, year').eq('user_id', me).maybeSingle()));
}

/** Check it with `birthdayProblem` first. */
export async function setMyBirthday({ month, day, year }: Birthday): Promise<void> {
  await ask(supabase.rpc('set_my_birthday', { p_month: month, p_day: day, p_year: year ?? undefined }));
  forgetBirthdays();
}

export async function clearMyBirthday(): Promise<void> {
  await ask(supabase.rpc('clear_my_birthday'));
  forgetBirthdays();
}

const forgetBirthdays = () => asked.set(nothingAsked());

/** Tells whenever birthdays have to be asked for anew. Answers the release. */
export const onBirthdaysForgotten = asked.subscribe;
