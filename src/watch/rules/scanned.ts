import { type Fields, fieldsOf, oneOf } from '@/backend/models/fields';
import { cutText } from '@/cutText';
import { addressOf } from './items';

/** What a playable address leads to. */
export type ScannedPlay = {
  url: string;
  stream: 'file' | 'hls' | 'dash';
  media: 'video' | 'audio' | 'unknown';
  title: string | null;
  thumbnail?: string;
  sourceName?: string;
};

/** What an address turned out to be. One that can't be played may still be a web page. */
export type ScanAnswer =
  | { ok: true; play: ScannedPlay }
  | { ok: false; message: string; page?: { title: string | null } };

/** What was found out about an item that came without a title or a picture. */
export type ItemDetails = { title: string | null; thumbnail: string | null; sourceName: string | null };

const CANT_CHECK = "We can't check links right now. Try again soon.";
const CANT_PLAY = "This stream can't play on this phone yet.";
const LONGEST_URL = 2_048;
const LONGEST_TEXT = 200;
const LONGEST_SOURCE = 60;

const isAddress = (value: unknown): value is string => typeof value === 'string' && value.startsWith('https://');
const trimmed = (value: unknown, longest = LONGEST_TEXT): string | null =>
  (typeof value === 'string' && cutText(value.trim(), longest)) || null;

/** Whether this phone's player can play a stream from there. */
export function playableHere(stream: ScannedPlay['stream'], url: string): boolean {
  if (stream === 'file') return true;
  const path = addressOf(url)?.pathname.toLowerCase();
  return path?.endsWith(stream === 'hls' ? '.m3u8' : '.mpd') === true;
}

/** What the backend says of an address, also when it is no answer at all. */
export function asScanned(answer: unknown): ScanAnswer {
  const fields = fieldsOf(answer);
  const title = trimmed(fields.title);
  if (fields.ok !== true) {
    const { message } = fields;
    const says = typeof message === 'string' && message.length <= LONGEST_TEXT ? message : CANT_CHECK;
    return { ok: false, message: says, ...(fields.page === true && { page: { title } }) };
  }
  const { url, thumbnail } = fields;
  const stream = oneOf(['file', 'hls', 'dash'], fields.stream);
  if (!stream || !isAddress(url) || url.length > LONGEST_URL) return { ok: false, message: CANT_CHECK };
  if (!playableHere(stream, url)) return { ok: false, message: CANT_PLAY };
  const sourceName = trimmed(fields.source, LONGEST_SOURCE);
  return {
    ok: true,
    play: {
      url,
      stream,
      media: oneOf(['video', 'audio'], fields.media) ?? 'unknown',
      title,
      ...(isAddress(thumbnail) && thumbnail.length <= LONGEST_URL && { thumbnail }),
      ...(sourceName && { sourceName }),
    },
  };
}

/** What the backend found out about a video. */
export function asDetails(answer: unknown): ItemDetails {
  const { title, thumbnail, source }: Fields = fieldsOf(answer).ok === true ? fieldsOf(answer) : {};
  const picture = trimmed(thumbnail, LONGEST_URL);
  return {
    title: trimmed(title),
    thumbnail: isAddress(picture) ? picture : null,
    sourceName: trimmed(source, LONGEST_SOURCE),
  };
}
