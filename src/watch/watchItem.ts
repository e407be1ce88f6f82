import type { WatchItem } from './watch';

const VIDEO_ID = /^[\w-]{11}$/;
const LONGEST_URL = 2_048;
const LONGEST_TITLE = 200;

/** What another phone or a stored row says is to be watched, or null when it can't be played. */
export function asVideoItem(value: unknown): WatchItem | null {
  const { source, videoId, url, title: said } = Object(value) as Record<string, unknown>;
  const title = typeof said === 'string' ? said.slice(0, LONGEST_TITLE) : null;
  if (source === 'youtube') {
    return typeof videoId === 'string' && VIDEO_ID.test(videoId) ? { source, videoId, url: null, title } : null;
  }
  if (source !== 'file' && source !== 'page') return null;
  const isSafe = typeof url === 'string' && url.startsWith('https://') && url.length <= LONGEST_URL;
  return isSafe ? { source, videoId: null, url, title } : null;
}
