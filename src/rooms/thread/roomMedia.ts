/*
 * Sorts a room's visible messages into photos and videos, links, and documents, and makes the
 * labels for their number and length. The messages are filtered, then ordered, then gone through
 * once, so that each list comes out newest first. Voice notes end up in none of them.
 */
import type { Message, MessageFile } from '@/backend/models/message';
import { timeOf } from '@/backend/models/time';
import { lengthClock } from '@/clock';
import { type Visibility, visibleMessages } from './disappearing';
import { parseLinks } from './links';

type Shared = { messageId: string; createdAt: string; senderMemberId: string | null };

/** What has been shared in a room, newest first. */
export type RoomMedia = {
  media: (Shared & { path: string; thumbPath: string | null; kind: 'photo' | 'video'; seconds: number | null })[];
  /**
   * A message with several links has several entries, so `messageId` alone doesn't identify one.
   */
  links: (Shared & { url: string })[];
  docs: (Shared & { path: string } & MessageFile)[];
  total: number;
};

export function roomMedia(messages: readonly Message[], visibility: Visibility): RoomMedia {
  const { media, links, docs }: Omit<RoomMedia, 'total'> = { media: [], links: [], docs: [] };
  for (const message of newestFirst(visibleMessages(messages, visibility))) {
    const { kind, body, mediaPath: path, thumbPath, durationMs, file } = message;
    const shared = { messageId: message.id, createdAt: message.createdAt, senderMemberId: message.senderMemberId };
    if (message.deletedAt) continue;
    if (kind === 'text') links.push(...parseLinks(body ?? '').map((url) => ({ ...shared, url })));
    if (!path) continue;
    // A photo without a thumbnail stands in for it with its own path; a video without one keeps
    // null.
    if (kind === 'photo') media.push({ ...shared, path, thumbPath: thumbPath ?? path, kind, seconds: null });
    // 59,500 ms become 59.5 seconds, while null or 0 passes through unchanged.
    if (kind === 'video') media.push({ ...shared, path, thumbPath, kind, seconds: durationMs && durationMs / 1000 });
    if (kind === 'file' && file) docs.push({ ...shared, path, ...file });
  }
  return { media, links, docs, total: media.length + links.length + docs.length };
}

/**
 * A time that can't be read counts as 0 and so sorts behind later ones. Messages of the same time
 * keep their order, and the given list isn't changed.
 */
export const newestFirst = (messages: readonly Message[]): Message[] =>
  messages
    .map((message) => ({ message, time: timeOf(message.createdAt) || 0 }))
    .sort((a, b) => b.time - a.time)
    .map(({ message }) => message);

/** `since` tells that older messages weren't looked at, as in " since 9 Dec". */
export const mediaRowCount = ({ total }: Pick<RoomMedia, 'total'>, since = ''): string =>
  `${total || 'None'}${since || (total === 0 ? ' yet' : '')}`;

/** The length of a video, as in 7:05 or 1:07:05. */
export const durationLabel = (seconds: number): string => lengthClock(Math.max(0, Math.round(seconds)));
