import { type Bytes, bytesIn, bytesOf, hasBytesAt, viewOf } from './bytes';

/** What a place is written under, in the order in which it is looked for. */
const MARKS = [
  '©xyz',
  'loci',
  'gps ',
  'GPS ',
  'location',
  'Location',
  'ISO6709',
  'GPSCoordinates',
  'GPSLatitude',
  'GPSLongitude',
].map((atom) => ({ atom, mark: bytesIn(atom) }));

type Mp4Scan =
  | { ok: true; durationMs: number }
  /** `offset` is where the mark stands, or where the movie box begins when a whole track is the reason. */
  | { ok: false; why: 'location'; atom: string; offset: number }
  | { ok: false; why: 'unreadable'; detail: string };

type Box = { type: string; start: number; body: number; end: number };

const unreadable = (detail: string): Mp4Scan => ({ ok: false, why: 'unreadable', detail });

/**
 * Whether an MP4 or QuickTime file holds a place, or a track that could, and how long it is. Reads everything but the
 * picture and the sound, and never throws.
 */
export function scanMp4(data: Bytes): Mp4Scan {
  const view = viewOf(data);
  const boxes = boxesIn(view, 0, view.byteLength);
  if (!boxes || boxes.length === 0) return unreadable('the boxes do not fit the file');
  if (!boxes.some((box) => box.type === 'ftyp')) return unreadable('no ftyp');
  const [movie, ...others] = boxes.filter((box) => box.type === 'moov');
  if (!movie || others.length > 0) return unreadable('not exactly one moov');

  for (const box of boxes) {
    const found = box.type === 'mdat' ? null : findMark(data, box);
    if (found) return { ok: false, why: 'location', ...found };
  }

  const children = boxesIn(view, movie.body, movie.end);
  const handlers = children?.filter((box) => box.type === 'trak').map((track) => handlerOf(view, track));
  if (!handlers || handlers.includes(null)) return unreadable('a track has no handler');
  if (!handlers.includes('vide')) return unreadable('no video track');
  const other = handlers.find((handler) => handler !== 'vide' && handler !== 'soun');
  if (other) return { ok: false, why: 'location', atom: `track:${other}`, offset: movie.start };

  const durationMs = lengthOf(
    view,
    children?.find((box) => box.type === 'mvhd'),
  );
  return durationMs === null ? unreadable('no movie length') : { ok: true, durationMs };
}

/** The boxes from `start` to `end` in order, or null when they don't fill that space exactly. */
function boxesIn(view: DataView, start: number, end: number): Box[] | null {
  const boxes: Box[] = [];
  for (let at = start; at < end;) {
    if (end - at < 8) return null;
    let size = view.getUint32(at);
    let body = at + 8;
    if (size === 0) {
      size = end - at; // the last box may leave its size open
    } else if (size === 1) {
      body += 8;
      if (body > end) return null;
      size = uint64(view, at + 8);
    }
    if (at + size < body || at + size > end) return null;
    boxes.push({ type: fourLetters(view, at + 4), start: at, body, end: at + size });
    at += size;
  }
  return boxes;
}

function findMark(data: Bytes, { start, end }: Box): { atom: string; offset: number } | null {
  const bytes = bytesOf(data).subarray(start, end);
  for (const { atom, mark } of MARKS) {
    const [first = 0] = mark;
    for (let at = bytes.indexOf(first); at !== -1; at = bytes.indexOf(first, at + 1)) {
      if (hasBytesAt(bytes, at, mark)) return { atom, offset: start + at };
    }
  }
  return null;
}

/** What a track holds, as in "vide" or "soun". */
function handlerOf(view: DataView, track: Box): string | null {
  const media = boxesIn(view, track.body, track.end)?.find((box) => box.type === 'mdia');
  const handler = media && boxesIn(view, media.body, media.end)?.find((box) => box.type === 'hdlr');
  return handler && handler.end - handler.body >= 12 ? fourLetters(view, handler.body + 8) : null;
}

/** Milliseconds, by the movie's header. Its second version counts in longer numbers. */
function lengthOf(view: DataView, header: Box | undefined): number | null {
  const size = header ? header.end - header.body : 0;
  if (!header || size < 4) return null;
  const { body } = header;
  const version = view.getUint8(body);
  let scale = 0;
  let duration = 0;
  if (version === 0 && size >= 20) {
    scale = view.getUint32(body + 12);
    duration = view.getUint32(body + 16);
  } else if (version === 1 && size >= 32) {
    scale = view.getUint32(body + 20);
    duration = uint64(view, body + 24);
  }
  return scale > 0 ? (duration / scale) * 1000 : null;
}

const uint64 = (view: DataView, at: number): number => view.getUint32(at) * 2 ** 32 + view.getUint32(at + 4);

const fourLetters = (view: DataView, at: number): string =>
  String.fromCharCode(...[0, 1, 2, 3].map((i) => view.getUint8(at + i)));
