/*
 * Reads and changes the dates of a room and the answers to them. A reading fetches one page of
 * events, then the answers to just those events, and eventOf joins the two into what screens use.
 * Raw fields pass through textOf and timeOf on the way, so a damaged row still gives an event, if
 * with empty text or an invalid time.
 */
import { ask } from '@/backend/client/ask';
import { myUserId } from '@/backend/client/currentUser';
import { report } from '@/backend/client/report';
import { supabase } from '@/backend/client/supabase';
import { type Raw, textOf } from '@/backend/models/fields';
import { timeOf } from '@/backend/models/time';

export type Reply = 'coming' | 'cannot' | 'maybe';
/**
 * The reply is plain text and not Reply, because eventOf passes on whatever word is stored.
 */
export type EventReply = { userId: string; reply: string };

/** What a room meets for. Screens call it a date. */
export type RoomEvent = {
  id: string;
  title: string;
  at: Date;
  place: string | null;
  note: string | null;
  createdBy: string;
  replies: EventReply[];
};

export type NewEvent = { id: string; title: string; at: Date; place?: string; note?: string };

const STILL_ON_MS = 12 * 3_600_000;
/**
 * The length of a full page. readAllEvents takes a page of exactly this many as a sign that more
 * may follow.
 */
const MOST = 60;

/** From those that began up to 12 hours before, soonest first. */
export const readEvents = (roomId: string, from = new Date()): Promise<RoomEvent[]> =>
  readPage(roomId, new Date(from.getTime() - STILL_ON_MS));

/** The same without an end, however many there are. */
export async function readAllEvents(roomId: string, from: Date): Promise<RoomEvent[]> {
  // By id, because each page begins at the time of the last event before it, so that event comes
  // again. With 151 events at different times, the pages bring 60, 59 and 32 new ones.
  const found = new Map<string, RoomEvent>();
  let since = new Date(from.getTime() - STILL_ON_MS);
  for (let isMore = true; isMore;) {
    const page = await readPage(roomId, since);
    const known = found.size;
    for (const event of page) found.set(event.id, event);
    // A full page that brought nothing new ends the loop too, or it would ask for the same page
    // forever.
    isMore = page.length === MOST && found.size > known;
    // Events with an invalid time are passed over, since toISOString throws on one. If none is
    // left, the start stays where it was.
    since = page.filter(({ at }) => !Number.isNaN(at.getTime())).at(-1)?.at ?? since;
  }
  return [...found.values()];
}

async function readPage(roomId: string, since: Date): Promise<RoomEvent[]> {
  const ofRoom = supabase.from('events').select('id, title, at, place_label, note, created_by');
  const later = ofRoom.eq('constellation_id', roomId).gte('at', since.toISOString());
  const events = await ask(later.order('at').limit(MOST));
  if (events.length === 0) return [];
  const ids = events.map(({ id }) => id);
  // Answers that can't be read are reported and don't fail the page: the dates then show without
  // them.
  const replies = await ask(
    supabase.from('event_replies').select('event_id, user_id, reply').in('event_id', ids),
  ).catch((error: unknown) => report(error, 'events.replies'));
  return events.map((row) => eventOf(row, replies ?? []));
}

export function eventOf(row: Raw<'events'>, replies: readonly Raw<'event_replies'>[]): RoomEvent {
  return {
    id: textOf(row.id) ?? '',
    title: textOf(row.title) ?? '',
    at: new Date(timeOf(textOf(row.at))),
    place: textOf(row.place_label),
    note: textOf(row.note, 2_000),
    createdBy: textOf(row.created_by) ?? '',
    replies: replies
      .filter((reply) => reply.event_id === row.id)
      .map(({ user_id, reply }) => ({ userId: textOf(user_id) ?? '', reply: textOf(reply) ?? '' })),
  };
}

/** The same id again names the same date, so a form that isn't sure whether it was saved can save once more. */
export async function makeEvent(roomId: string, { id, title, at, place, note }: NewEvent): Promise<string> {
  // A blank place or note is left out of the call altogether: spreading the empty string adds no
  // key.
  const made = await ask(
    supabase.rpc('create_event', {
      p_id: id,
      p_constellation: roomId,
      p_title: title.trim(),
      p_at: at.toISOString(),
      ...(place?.trim() && { p_place: place.trim() }),
      ...(note?.trim() && { p_note: note.trim() }),
    }),
  );
  return made || id;
}

/** Takes the place of an earlier answer. */
export async function replyTo(eventId: string, reply: Reply): Promise<void> {
  // The time is sent along so that a changed answer also carries the time of the change.
  const answer = { event_id: eventId, user_id: await myUserId(), reply, at: new Date().toISOString() };
  // One row for each event and person: a second answer meets the same pair and overwrites the
  // first.
  await ask(supabase.from('event_replies').upsert(answer, { onConflict: 'event_id,user_id' }));
}

export async function dropEvent(eventId: string): Promise<void> {
  // Deleting what matches no row is no error, so a caller can't tell from this alone that the
  // event is gone.
  await ask(supabase.from('events').delete().eq('id', eventId));
}
