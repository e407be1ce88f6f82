import { lengthClock } from '@/clock';
import { hashOf } from '@/hash';
import type { WatchItem } from '../watch';

/** Names an item wherever something is remembered of it. */
export const itemKey = (item: WatchItem): string => (item.source === 'youtube' ? `yt:${item.videoId}` : item.url);

/** Stands for an item in what phones say to one another all the time. */
export const itemMark = (item: WatchItem): number => hashOf(itemKey(item));

export function itemTitle(item: WatchItem): string {
  if (item.title) return item.title;
  if (item.source === 'youtube') return 'A YouTube video';
  const { hostname, pathname } = addressOf(item.url) ?? {};
  if (hostname === undefined || pathname === undefined) return 'A video';
  if (item.source === 'page') return withoutWww(hostname);
  try {
    return decodeURIComponent(pathname.slice(pathname.lastIndexOf('/') + 1)) || hostname;
  } catch {
    return 'A video';
  }
}

export function addressOf(text: string): URL | null {
  try {
    return new URL(text);
  } catch {
    return null;
  }
}

export const withoutWww = (host: string): string => host.replace(/^www\./, '');

/** A position or a length as in 4:05 and 1:02:05. */
export const clockOfSeconds = (seconds: number): string => lengthClock(Math.max(0, Math.floor(seconds)));
