/*
 * Turns watch history, plans and chat photos into one common shape, the trace, so that the list
 * can sort and draw them alike. Each source has its own function, which drops records without a
 * usable time, since a trace is placed by its time. The functions keep no state and fetch nothing.
 * Plans can borrow pictures from the watch traces, so those have to be made first and passed in.
 */
import type { Message } from '@/backend/models/message';
import { timeOf } from '@/backend/models/time';
import { type DayKey, keyOfDate } from '@/dayKey';
import { type Visibility, visibleMessages } from '@/rooms/thread/disappearing';
import type { WatchHistoryEntry } from '@/watch/data/sessions';
import { itemKey } from '@/watch/rules/items';
import type { WatchItem } from '@/watch/watch';
import type { CouplePlan } from '../data/plans';

export type TraceSource = 'watch' | 'plan' | 'photo';

type Thumb = { kind: 'media'; path: string } | { kind: 'web'; uri: string } | { kind: 'glyph'; glyph: string };

/** Something that the couple did together, whether or not they kept it. */
export type MemoryTrace = {
  /**
   * Starts with the source, so that equal ids from two sources don't clash in one list.
   */
  key: string;
  source: TraceSource;
  title: string;
  /** In milliseconds. */
  at: number;
  /**
   * Null when a message doesn't name its sender.
   */
  by: 'both' | 'me' | 'partner' | null;
  thumb: Thumb;
  /** Where it came from. */
  open:
    | { kind: 'watch'; itemKey: string }
    | { kind: 'plan'; planId: string; view: 'calendar' | 'lists' }
    | { kind: 'photo'; messageId: string };
  done?: boolean;
};

/** The user, and their membership in the room. */
export type Ids = { me: string; memberId: string };

/** Where the pictures of videos are. */
const VIDEO_PICTURES = 'https://i.ytimg.com';

/**
 * The id goes into a path, so it must be exactly 11 letters, digits, underscores or hyphens.
 * Anything else, such as '../../x', gives null.
 */
export const youtubeThumb = (videoId: string | null | undefined): string | null =>
  videoId && /^[\w-]{11}$/.test(videoId) ? `${VIDEO_PICTURES}/vi/${videoId}/hqdefault.jpg` : null;

/**
 * Entries without a `togetherAt` count from their last update if they are flagged as together.
 * Null means that there is no sign of watching together.
 */
const togetherAt = ({ togetherAt: at, together, updatedAt }: WatchHistoryEntry): number | null =>
  at ?? (together ? updatedAt : null);

/** One for each thing that they watched together, from when they last did. */
export function watchTraces(
  entries: readonly WatchHistoryEntry[],
  { me }: Ids,
  titleOf: (item: WatchItem) => string,
): MemoryTrace[] {
  // By item key, so that both partners' entries for one video end up in one group.
  const groups = new Map<string, { entry: WatchHistoryEntry; at: number }[]>();
  for (const entry of entries) {
    const at = togetherAt(entry);
    // NaN has to go as well: each comparison with it is false, which would upset both the search
    // for the latest and the sorting later.
    if (at === null || Number.isNaN(at)) continue;
    const key = itemKey(entry.item);
    groups.set(key, [...(groups.get(key) ?? []), { entry, at }]);
  }
  return Array.from(groups, ([key, group]) => {
    // A group has at least one entry, so `reduce` needs no start value. On a tie the earlier entry
    // stays.
    const latest = group.reduce((last, next) => (next.at > last.at ? next : last));
    const { item } = latest.entry;
    // Entries in the group that are the user's own. With two entries, 0 gives 'partner', 2 gives
    // 'me' and 1 gives 'both'.
    const mine = group.filter(({ entry }) => entry.userId === me).length;
    // A picture from whichever entry has one comes first, then the one worked out from a YouTube
    // id. With neither, the card shows a glyph.
    const picture =
      group.find(({ entry }) => entry.thumbnail)?.entry.thumbnail ??
      (item.source === 'youtube' ? youtubeThumb(item.videoId) : null);
    return {
      key: `watch:${key}`,
      source: 'watch',
      title: titleOf(group.find(({ entry }) => entry.item.title)?.entry.item ?? item),
      at: latest.at,
      by: mine === 0 ? 'partner' : mine === group.length ? 'me' : 'both',
      thumb: picture ? { kind: 'web', uri: picture } : { kind: 'glyph', glyph: 'watch' },
      open: { kind: 'watch', itemKey: key },
    };
  });
}

/**
 * For comparing titles, not for showing them: ' The  Film' becomes 'the film'.
 */
const plain = (title: string) => title.trim().toLowerCase().replace(/\s+/g, ' ');

/** A plan to watch something has its picture, once they have watched it. */
export function planTraces(
  plans: readonly CouplePlan[],
  { me }: Ids,
  watched: readonly MemoryTrace[] = [],
): MemoryTrace[] {
  const pictures = new Map<string, Thumb>();
  for (const { title, thumb } of watched) {
    // If two watched items share a title, the first one's picture stays. Glyphs are passed over,
    // as a plan has its own.
    if (thumb.kind === 'web' && !pictures.has(plain(title))) pictures.set(plain(title), thumb);
  }
  return plans.flatMap(({ id, kind, title, createdAt, addedBy, onDate, doneAt }): MemoryTrace[] => {
    // `flatMap` takes an empty array as no trace, so the plan is simply left out.
    if (createdAt === null || Number.isNaN(createdAt)) return [];
    return [
      {
        key: `plan:${id}`,
        source: 'plan',
        title,
        at: createdAt,
        by: addedBy === me ? 'me' : 'partner',
        thumb: (kind === 'watch' && pictures.get(plain(title))) || { kind: 'glyph', glyph: kind },
        open: { kind: 'plan', planId: id, view: onDate ? 'calendar' : 'lists' },
        done: doneAt !== null,
      },
    ];
  });
}

/** The photos of their chat that still show there. */
export function photoTraces(messages: readonly Message[], { memberId }: Ids, view: Visibility): MemoryTrace[] {
  // Hidden, expired and cleared messages are gone after this call; the check below then leaves
  // photos that have a path and aren't deleted.
  return visibleMessages(messages, view).flatMap((message): MemoryTrace[] => {
    // The sender is a membership, not a user, and so is compared with `memberId` where the
    // functions above use `me`.
    const { id, kind, mediaPath, thumbPath, deletedAt, senderMemberId, body } = message;
    const at = timeOf(message.createdAt);
    if (kind !== 'photo' || !mediaPath || deletedAt || Number.isNaN(at)) return [];
    return [
      {
        key: `photo:${id}`,
        source: 'photo',
        title: body?.trim() || 'A photo',
        at,
        by: senderMemberId ? (senderMemberId === memberId ? 'me' : 'partner') : null,
        thumb: { kind: 'media', path: thumbPath ?? mediaPath },
        open: { kind: 'photo', messageId: id },
      },
    ];
  });
}

/** The day of a time by the phone's clock. */
export const localDay = (time: number): DayKey => keyOfDate(new Date(time));

/**
 * `done` matters for plans alone; the other two sources return before it is looked at.
 */
export function traceWord({ source, done }: Pick<MemoryTrace, 'source' | 'done'>): string {
  if (source === 'watch') return 'Watched together';
  if (source === 'photo') return 'Shared photo';
  return done ? 'Plan, done' : 'Planned';
}

export function traceWho(by: MemoryTrace['by'], partnerName: string): string | null {
  if (by === 'both') return `You and ${partnerName}`;
  // A null `by` passes straight through, so the caller can leave the name out.
  return by && (by === 'me' ? 'You' : partnerName);
}
