/*
 * Reads and changes the lists of a room and the items on them. Lists are read without their items,
 * which readItems fetches for a single list. New rows carry an id made before sending, so the same
 * call can be repeated with that id after a lost answer. Ticking is a guarded update that touches
 * an item only if its state would change.
 */
import { ask } from '@/backend/client/ask';
import { myUserId } from '@/backend/client/currentUser';
import { supabase } from '@/backend/client/supabase';
import { storeOnce } from '@/backend/data/storeOnce';
import { type Raw, textOf } from '@/backend/models/fields';
import { timeOf } from '@/backend/models/time';
import { uuid } from '@/platform/kept/random';
import { allRows } from '@/backend/client/allRows';

/**
 * doneAt tells whether the item is ticked. Nothing here sends doneBy: setDone writes only the
 * time.
 */
export type SharedListItem = {
  id: string;
  listId: string;
  body: string;
  doneBy: string | null;
  doneAt: Date | null;
  addedBy: string;
};

/** A list that everybody in a room ticks off. Only the one that is open needs its items. */
export type SharedList = { id: string; title: string; createdBy: string };

/** Newest first. */
export async function readLists(roomId: string): Promise<SharedList[]> {
  const ofRoom = supabase.from('lists').select('id, title, created_by').eq('constellation_id', roomId);
  return (await ask(ofRoom.order('created_at', { ascending: false }))).map(listOf);
}

/** Oldest first. */
export async function readItems(listId: string): Promise<SharedListItem[]> {
  // Read range by range, as a list can be long. Rows with the same created_at are put in order by
  // id, or one could turn up in two ranges and another in none.
  const rows = await allRows((from, to) => {
    const items = supabase.from('list_items').select('id, list_id, body, done_by, done_at, added_by');
    return items.eq('list_id', listId).order('created_at').order('id').range(from, to);
  });
  return rows.map(itemOf);
}

const listOf = (row: Raw<'lists'>): SharedList => ({
  id: textOf(row.id) ?? '',
  title: textOf(row.title) ?? '',
  createdBy: textOf(row.created_by) ?? '',
});

function itemOf(row: Raw<'list_items'>): SharedListItem {
  // Kept null when absent, so that an open item doesn't get an invalid date, which would look
  // ticked.
  const doneAt = textOf(row.done_at);
  return {
    id: textOf(row.id) ?? '',
    listId: textOf(row.list_id) ?? '',
    body: textOf(row.body) ?? '',
    doneBy: textOf(row.done_by),
    doneAt: doneAt === null ? null : new Date(timeOf(doneAt)),
    addedBy: textOf(row.added_by) ?? '',
  };
}

/** Answers the new list's id. The same one again stores nothing more. */
export async function makeList(roomId: string, title: string, id = uuid()): Promise<string> {
  // The title is trimmed here, but an empty one isn't refused.
  const list = { id, constellation_id: roomId, created_by: await myUserId(), title: title.trim() };
  await storeOnce(supabase.from('lists').insert(list));
  return id;
}

export async function addItem(listId: string, text: string, id = uuid()): Promise<void> {
  // Adding the same text twice gives two items. Only the id tells a repeated save from a second
  // item.
  const item = { id, list_id: listId, body: text.trim(), added_by: await myUserId() };
  await storeOnce(supabase.from('list_items').insert(item));
}

/** An item that is so already stays as it is, with the time of its first tick. */
export async function setDone(itemId: string, done: boolean): Promise<void> {
  const item = supabase
    .from('list_items')
    .update({ done_at: done ? new Date().toISOString() : null })
    .eq('id', itemId);
  // The condition is part of the update itself, so when two people tick at once, the second finds
  // no open row and changes nothing. Reading first and writing after would let the later tick
  // replace the earlier.
  await ask(done ? item.is('done_at', null) : item.not('done_at', 'is', null));
}

export async function removeItem(itemId: string): Promise<void> {
  // An item that somebody else has already removed matches no row, which isn't an error.
  await ask(supabase.from('list_items').delete().eq('id', itemId));
}

export async function removeList(listId: string): Promise<void> {
  await ask(supabase.from('lists').delete().eq('id', listId));
}
