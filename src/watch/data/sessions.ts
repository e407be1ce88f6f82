import { ask } from '@/backend/client/ask';
import { myUserId } from '@/backend/client/currentUser';
import { supabase } from '@/backend/client/supabase';
import { looseText, numberOf, type Raw, textOf, timeTextOf } from '@/backend/models/fields';
import { timeOf } from '@/backend/models/time';
import { cutText } from '@/cutText';
import { itemKey } from '../rules/items';
import type { ItemDetails } from '../rules/scanned';
import type { WatchItem } from '../watch';
import { asVideoItem } from '../watchItem';

/** What a room watches. Times are in milliseconds, the position is in seconds. */
export type WatchSession = {
  roomId: string;
  item: WatchItem;
  position: number;
  duration: number | null;
  paused: boolean;
  updatedBy: string | null;
  updatedAt: number;
};

/** How far a member got in something that they watched in a room. Seconds, and times in milliseconds. */
export type WatchHistoryEntry = {
  id: string;
  userId: string;
  item: WatchItem;
  position: number;
  duration: number | null;
  /** Whether it was so the last time. */
  together: boolean;
  finished: boolean;
  updatedAt: number;
  thumbnail: string | null;
  sourceName: string | null;
  /** When they last watched it on their own, and with others. */
  aloneAt: number | null;
  togetherAt: number | null;
};

/** Whoever stops this close to the end has seen it. */
const END_S = 60;
const LONGEST_TITLE = 200;
const LONGEST_SOURCE = 60;
/** The backend keeps no more, and a broadcast that never ends is longer. */
const LONGEST_S = 604_800;
const MOST_ENTRIES = 60;

type ItemColumns = Pick<Raw<'watch_sessions'>, 'source' | 'video_id' | 'url' | 'title'>;

/** What a row names, or null: any address that isn't sound would reach a web view. */
const itemOf = ({ source, video_id, url, title }: ItemColumns): WatchItem | null =>
  asVideoItem({ source, videoId: video_id, url, title: title || null });

const columnsOf = ({ source, videoId, url, title }: WatchItem) => ({
  source,
  video_id: videoId,
  url,
  title: title === null ? null : cutText(title, LONGEST_TITLE),
});

const placeOf = ({ position, duration }: Pick<Place, 'position' | 'duration'>) => ({
  position_s: Math.min(LONGEST_S, Math.max(0, Math.round(position * 10) / 10)),
  duration_s: duration === null || duration === Infinity ? null : Math.min(LONGEST_S, duration),
});

const msOf = (value: unknown): number | null => {
  const time = timeTextOf(value);
  return time === null ? null : timeOf(time);
};

export async function readSession(roomId: string): Promise<WatchSession | null> {
  const columns =
    'constellation_id, source, video_id, url, title, duration_s, position_s, paused, updated_by, updated_at';
  const found = supabase.from('watch_sessions').select(columns).eq('constellation_id', roomId);
  const row: Raw<'watch_sessions'> | null = await ask(found.maybeSingle());
  const item = row && itemOf(row);
  return (
    item && {
      roomId,
      item,
      position: numberOf(row.position_s) ?? 0,
      duration: numberOf(row.duration_s),
      paused: row.paused === true,
      updatedBy: textOf(row.updated_by),
      updatedAt: msOf(row.updated_at) ?? Number.NaN,
    }
  );
}

type Place = { item: WatchItem; position: number; duration: number | null };

/** Who wrote it, and when, the backend says. */
export async function saveSession(roomId: string, { item, paused, ...place }: Place & { paused: boolean }) {
  const row = { constellation_id: roomId, ...columnsOf(item), ...placeOf(place), paused };
  await ask(supabase.from('watch_sessions').upsert(row, { onConflict: 'constellation_id' }));
}

export async function saveProgress(
  roomId: string,
  { item, position, duration, together }: Place & { together: boolean },
) {
  const row = {
    constellation_id: roomId,
    user_id: await myUserId(),
    item_key: itemKey(item),
    ...columnsOf(item),
    ...placeOf({ position, duration }),
    together,
    finished: duration !== null && duration > 0 && position >= duration - END_S,
    updated_at: new Date().toISOString(), // marks a save; the backend writes its own time
  };
  await ask(supabase.from('watch_history').upsert(row, { onConflict: 'constellation_id,user_id,item_key' }));
}

/** What everybody in the room has watched there, newest first. */
export async function readHistory(roomId: string): Promise<WatchHistoryEntry[]> {
  const rows: Raw<'watch_history'>[] = await ask(
    supabase
      .from('watch_history')
      .select()
      .eq('constellation_id', roomId)
      .order('updated_at', { ascending: false })
      .limit(MOST_ENTRIES),
  );
  return rows.map(toEntry).filter((entry) => entry !== null);
}

function toEntry(row: Raw<'watch_history'>): WatchHistoryEntry | null {
  const item = itemOf(row);
  const [id, userId, updatedAt] = [textOf(row.id), textOf(row.user_id), msOf(row.updated_at)];
  if (!item || !id || !userId || updatedAt === null) return null;
  const { thumbnail_url: thumbnail } = row;
  const together = row.together === true;
  // a backend that doesn't keep both times tells of the last one alone
  const whenOf = (column: unknown, isLast: boolean) =>
    column === undefined ? (isLast ? updatedAt : null) : msOf(column);
  return {
    id,
    userId,
    item,
    position: numberOf(row.position_s) ?? 0,
    duration: numberOf(row.duration_s),
    together,
    finished: row.finished === true,
    updatedAt,
    thumbnail: typeof thumbnail === 'string' && thumbnail.startsWith('https://') ? thumbnail : null,
    sourceName: looseText(row.source_name),
    aloneAt: whenOf(row.alone_at, !together),
    togetherAt: whenOf(row.together_at, together),
  };
}

/** Adds to the user's own entry what it came without. */
export async function fillDetails(roomId: string, item: WatchItem, found: Partial<ItemDetails>): Promise<void> {
  const patch = {
    ...(found.title && { title: cutText(found.title, LONGEST_TITLE) }),
    ...(found.thumbnail && { thumbnail_url: found.thumbnail }),
    ...(found.sourceName && { source_name: cutText(found.sourceName, LONGEST_SOURCE) }),
  };
  if (Object.keys(patch).length === 0) return;
  const mine = supabase
    .from('watch_history')
    .update(patch)
    .eq('user_id', await myUserId());
  await ask(mine.eq('constellation_id', roomId).eq('item_key', itemKey(item)));
}

/** Deletes one of the user's own entries. */
export async function forget(entryId: string): Promise<void> {
  await ask(supabase.from('watch_history').delete().eq('id', entryId));
}
