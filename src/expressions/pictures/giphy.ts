import { fetchInTime } from '@/backend/client/fetchInTime';
import { report } from '@/backend/client/report';
import { fieldsOf } from '@/backend/models/fields';
import { cutText } from '@/cutText';
import { config } from '@/platform/device/config';
import { within } from '@/within';
import { type GiphyRef, giphyRefOf, isGiphyId } from '../giphyRef';

const API = 'https://api.giphy.com/v1/';
const PAGE = 24;
const MOST = 50;
const LAST_OFFSET = 4_999;
const QUERY_MAX = 50;

export type GiphyKind = 'gifs' | 'stickers';

/** `next` is where the following page begins; null after the last one. */
export type GiphyPage = { items: GiphyRef[]; next: number | null };

type Asked = { kind: GiphyKind; key: string; query?: string; limit?: number; offset?: number; session?: string | null };

/** The key that the app was built with. Without one there are no GIFs. */
export const giphyKey = (): string | null => config.giphyApiKey?.trim() || null;

/** Where to search, or without a query where to see what is popular. */
export function giphyUrl({ kind, key, query = '', limit = PAGE, offset = 0, session }: Asked): string {
  const words = cutText(query.replace(/\s+/g, ' ').trim(), QUERY_MAX);
  const params = new URLSearchParams({
    api_key: needed(key),
    ...(words && { q: words }),
    limit: String(within(Math.floor(limit), 1, MOST)),
    offset: String(within(Math.floor(offset), 0, LAST_OFFSET)),
    rating: 'pg-13',
    bundle: 'messaging_non_clips',
    ...(isGiphyId(session) && { random_id: session }),
  });
  return `${API}${kind}/${words ? 'search' : 'trending'}?${params}`;
}

const giphySessionUrl = (key: string): string => `${API}randomid?${new URLSearchParams({ api_key: needed(key) })}`;

function needed(key: string): string {
  if (!key) throw new Error('No GIPHY key.');
  return key;
}

/** Reads the answer to what was asked for at an offset. */
export function giphyPage(body: unknown, offset: number): GiphyPage {
  const { data, pagination } = fieldsOf(body);
  const found: unknown[] = Array.isArray(data) ? data : [];
  const { total_count: total } = fieldsOf(pagination);
  const end = offset + found.length; // also of what is left out, or it would be asked for again
  const isLast = found.length === 0 || (typeof total === 'number' && end >= total) || end >= LAST_OFFSET;
  return { items: found.map(giphyRefOf).filter((item) => item !== null), next: isLast ? null : end };
}

const get = (url: string) => fetchInTime(url, { credentials: 'omit' });

let session: Promise<string | null> | null = null;

/** A random id that goes with all searches of a run. They do without when the service gives none. */
function sessionId(key: string): Promise<string | null> {
  session ??= askSession(key).catch(() => {
    session = null; // no answer: the next search asks again
    return null;
  });
  return session;
}

async function askSession(key: string): Promise<string | null> {
  const answer = await get(giphySessionUrl(key));
  if (!answer.ok) return null;
  const { data } = fieldsOf(await answer.json());
  const { random_id: id } = fieldsOf(data);
  return typeof id === 'string' ? id : null;
}

/** One page of what was found. Never fails. */
export async function giphySearch(
  kind: GiphyKind,
  query: string,
  offset = 0,
): Promise<GiphyPage | 'not-set-up' | 'failed'> {
  const key = giphyKey();
  if (!key) return 'not-set-up';
  try {
    const answer = await get(giphyUrl({ kind, key, query, offset, session: await sessionId(key) }));
    return answer.ok ? giphyPage(await answer.json(), offset) : 'failed';
  } catch (error) {
    report(error, 'giphy.search');
    return 'failed';
  }
}
