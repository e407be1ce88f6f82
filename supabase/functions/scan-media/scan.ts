import { type LookUp, mayOpen } from './addresses.ts';
import { headOf } from './markup.ts';

/** The network, so that the rules can be tried without one. */
export type Outside = { fetch(url: string, init: RequestInit): Promise<Response>; lookUp: LookUp };

type Stream = 'file' | 'hls' | 'dash';
export type Answer = {
  ok: boolean;
  url?: string;
  stream?: Stream;
  media?: 'video' | 'audio' | 'unknown';
  title?: string | null;
  thumbnail?: string | null;
  source?: string | null;
  message?: string;
  page?: true;
  describe?: true;
};

const PATIENCE_MS = 10_000;
const MOST_REDIRECTS = 5;
const MOST_BYTES = 512 * 1024;
const LONGEST_URL = 2_048;

const refused = (message: string): Answer => ({ ok: false, message });
const UNREACHABLE = refused("We couldn't open this link. Check it and try again.");
const NOTHING_THERE = refused("There's nothing at this link any more.");
const NO_VIDEO = refused("There's no video at this link. Try another one.");
const DRIVE = /^drive\.(usercontent\.)?google\.com$/;
const DRIVE_PRIVATE = refused(
  "This Drive file isn't shared. In Drive, set it to Anyone with the link, then paste it again.",
);

const PLAYLISTS: [type: RegExp, ending: string, stream: Stream][] = [
  [/mpegurl/, '.m3u8', 'hls'],
  [/dash\+xml/, '.mpd', 'dash'],
];
const VIDEO = /\.(mp4|m4v|mov|webm|mkv|3gp|ogv|ts)$/;
const AUDIO = /\.(mp3|m4a|aac|ogg|oga|opus|wav|flac)$/;
/** Types that servers give to anything that they don't know. */
const ANY_TYPE = /^(application\/(octet-stream|binary|x-download|force-download)|binary\/octet-stream|text\/plain|)$/;

/** What is at an address: something to play, a web page, or neither. */
export async function scan(address: string, outside: Outside): Promise<Answer> {
  const opened = await open(address, outside);
  if (!opened) return UNREACHABLE;
  const { url, response } = opened;
  const drop = () => void response.body?.cancel().catch(() => {});
  const type = (response.headers.get('content-type') ?? '').split(';')[0]?.trim().toLowerCase() ?? '';
  if (url.hostname === 'accounts.google.com') return (drop(), behindSignIn(new URL(address)));
  if (response.status === 404 || response.status === 410) return (drop(), NOTHING_THERE);
  if (/^(text\/html|application\/xhtml\+xml)$/.test(type)) return { ok: false, page: true, ...(await pageAt(opened)) };
  drop();
  if (!response.ok) return UNREACHABLE;
  const found = playOf(type, url, nameOf(response));
  if (!found) return NO_VIDEO;
  // the phone follows the redirects itself, for they may lead each visitor elsewhere; but it knows playlists by their ending
  const keeps = found.stream === 'file' || hasEnding(new URL(address), found.stream);
  return { ok: true, ...found, url: keeps || url.href.length > LONGEST_URL ? address : url.href, source: siteOf(url) };
}

/** What YouTube calls a video. */
export async function describe(address: string, outside: Outside): Promise<Answer> {
  const asked = /^https:\/\/www\.youtube\.com\/watch\?v=[\w-]{11}$/.test(address);
  if (!asked) return NO_VIDEO;
  const opened = await open(`https://www.youtube.com/oembed?format=json&url=${encodeURIComponent(address)}`, outside);
  const text = opened?.response.ok ? await textOf(opened.response) : null;
  const { title, thumbnail_url: thumbnail } = fieldsIn(text);
  if (typeof title !== 'string' || title === '') return { ok: false, describe: true };
  return {
    ok: true,
    describe: true,
    title,
    thumbnail: typeof thumbnail === 'string' ? thumbnail : null,
    source: 'YouTube',
  };
}

function fieldsIn(text: string | null): Record<string, unknown> {
  try {
    return Object(JSON.parse(text ?? 'null'));
  } catch {
    return {};
  }
}

type Opened = { url: URL; response: Response };

/** Asks for the first bytes, for many servers refuse a question about the head alone. Nothing of the caller's goes along. */
async function open(address: string, { fetch, lookUp }: Outside): Promise<Opened | null> {
  const signal = AbortSignal.timeout(PATIENCE_MS);
  try {
    let url = new URL(address);
    for (let step = 0; step <= MOST_REDIRECTS; step++) {
      if (url.href.length > 2 * LONGEST_URL || !(await mayOpen(url, lookUp))) return null;
      const response = await fetch(url.href, {
        headers: { Accept: '*/*', 'Accept-Language': 'en', Range: `bytes=0-${MOST_BYTES - 1}` },
        redirect: 'manual',
        signal,
      });
      const next = response.status >= 300 && response.status < 400 ? response.headers.get('location') : null;
      if (next === null) return { url, response };
      await response.body?.cancel();
      url = new URL(next, url);
    }
  } catch {
    // no address, no answer or a broken one
  }
  return null;
}

/** The name under which a server hands out a file. Beyond ASCII there are two, and the plain one is a makeshift. */
function nameOf(response: Response): string | null {
  const said = response.headers.get('content-disposition') ?? '';
  const full = /filename\*=utf-8'[^']*'([^;\s]+)/i.exec(said)?.[1];
  try {
    if (full) return decodeURIComponent(full);
  } catch {
    // the plain one will do
  }
  return /filename="?([^";]+)/i.exec(said)?.[1]?.trim() || null;
}

const hasEnding = ({ pathname }: URL, stream: Stream): boolean =>
  PLAYLISTS.some(([, ending, kind]) => kind === stream && pathname.toLowerCase().endsWith(ending));

type Play = Pick<Answer, 'media' | 'title'> & { stream: Stream };

function playOf(type: string, url: URL, name: string | null): Play | null {
  const isAny = ANY_TYPE.test(type);
  for (const [known, ending, stream] of PLAYLISTS) {
    if (known.test(type) || (isAny && url.pathname.toLowerCase().endsWith(ending))) {
      return { stream, media: 'unknown', title: null };
    }
  }
  const file = (name ?? url.pathname).toLowerCase();
  if (type.startsWith('video/') || (isAny && VIDEO.test(file))) return { stream: 'file', media: 'video', title: name };
  if (type.startsWith('audio/') || (isAny && AUDIO.test(file))) return { stream: 'file', media: 'audio', title: name };
  return null;
}

const siteOf = (url: URL): string => url.hostname.replace(/^www\./, '');

/** What Google shows to those alone who sign in. The page that asks them to says nothing of it. */
const behindSignIn = (url: URL): Answer =>
  DRIVE.test(url.hostname)
    ? DRIVE_PRIVATE
    : { ok: false, page: true, title: null, thumbnail: null, source: siteOf(url) };

/** A page that lets no server in may still let the phones in; then what it says is no title. */
async function pageAt({ url, response }: Opened): Promise<Pick<Answer, 'title' | 'thumbnail' | 'source'>> {
  const { title, image, site } = headOf(response.ok ? ((await textOf(response)) ?? '') : '');
  const picture = image && URL.canParse(image, url) ? new URL(image, url).href : null;
  return { title, thumbnail: picture?.startsWith('https://') ? picture : null, source: site ?? siteOf(url) };
}

/** The beginning of what a server sends, however long it goes on. */
async function textOf(response: Response): Promise<string | null> {
  const reader = response.body?.getReader();
  if (!reader) return null;
  const charset = /charset="?([\w-]+)/i.exec(response.headers.get('content-type') ?? '')?.[1];
  const decoder = decoderOf(charset);
  let text = '';
  let bytes = 0;
  try {
    while (bytes < MOST_BYTES) {
      const { done, value } = await reader.read();
      if (done) break;
      const part = value.subarray(0, MOST_BYTES - bytes);
      bytes += part.length;
      text += decoder.decode(part, { stream: true });
    }
  } catch {
    // what came so far will do
  }
  void reader.cancel().catch(() => {});
  return text;
}

function decoderOf(charset = 'utf-8'): TextDecoder {
  try {
    return new TextDecoder(charset);
  } catch {
    return new TextDecoder();
  }
}
