/*
 * Joins a birthday's label and sign by a dot, skips an empty part, and gives null without a
 * birthday.
 */
import { type Birthday, birthdayLabel, signOf } from '@/account/birthdays/birthdayRules';

/** As in "5 June · Gemini". */
export function birthdayAndSign(birthday: Birthday | null | undefined): string | null {
  if (!birthday) return null;
  return [birthdayLabel(birthday), signOf(birthday.month, birthday.day)].filter(Boolean).join(' · ');
}
