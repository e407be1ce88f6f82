/*
 * Puts dates and answers into the short text that screens show, and reads a typed date back.
 * whenOf writes a weekday, a day and a time, while whenFrom takes just a day and a time and fills
 * in the year and month from the clock. The two aren't inverses, since the weekday and the dot
 * that whenOf writes don't match the pattern of whenFrom.
 */
import { clock } from '@/clock';
import { daysInMonth } from '@/dayKey';
import type { EventReply } from './events';

/** As in "Fri 5 · 19:30", in the phone's language. */
export function whenOf(at: Date): string {
  // An invalid date would otherwise be shown as "Invalid Date" and NaN.
  if (Number.isNaN(at.getTime())) return '';
  const weekday = at.toLocaleDateString(undefined, { weekday: 'short' });
  return `${weekday} ${at.getDate()} · ${clock(at.getHours(), at.getMinutes())}`;
}

/** Reads "5 19:30" as that day of this month. */
export function whenFrom(text: string, now = new Date()): Date | null {
  const found = /^\s*(\d{1,2})\s+(\d{1,2}):(\d\d)\s*$/.exec(text);
  if (!found) return null;
  const [day = 0, hour = 0, minute = 0] = found.slice(1).map(Number);
  const [year, month] = [now.getFullYear(), now.getMonth()];
  // Date counts months from 0, hence month + 1 for daysInMonth. Without this check Date would roll
  // over: "31 9:00" in a 30-day month would become the 1st of the next.
  const isReal = day >= 1 && day <= daysInMonth(year, month + 1) && hour <= 23 && minute <= 59;
  return isReal ? new Date(year, month, day, hour, minute) : null;
}

type Partner = { userId: string; name: string };

/** Whether the two of a couple go, as in "You're going · Noor hasn't answered". */
export function answersLine(replies: readonly EventReply[], me: string, partner: Partner): string {
  const answerOf = (person: string) => replies.find(({ userId }) => userId === person)?.reply;
  const [mine, theirs] = [answerOf(me), answerOf(partner.userId)];
  if (mine === theirs && mine === 'coming') return 'Both going';
  if (mine === theirs && mine === 'cannot') return 'Neither of you can go';
  const { name } = partner;
  const yours = wordsFor(mine, "You're going", "You can't go", 'You might go', "You haven't answered");
  const other = wordsFor(theirs, `${name} is going`, `${name} can't go`, `${name} might go`, `${name} hasn't answered`);
  // Whoever has answered stands first: with only Noor's answer it reads "Noor is going · you
  // haven't answered".
  return isAnswer(mine) ? `${yours} · ${other}` : `${other} · ${yours.charAt(0).toLowerCase()}${yours.slice(1)}`;
}

const isAnswer = (reply: string | undefined) => reply === 'coming' || reply === 'cannot' || reply === 'maybe';

function wordsFor(reply: string | undefined, coming: string, cannot: string, maybe: string, none: string): string {
  if (reply === 'coming') return coming;
  if (reply === 'cannot') return cannot;
  return reply === 'maybe' ? maybe : none;
}
