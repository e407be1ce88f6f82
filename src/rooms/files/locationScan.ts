import { bytesIn, hasBytesAt } from '@/backend/models/bytes';
import { hasGpsTag } from '@/backend/models/jpegScan';

/** Bytes from the start of one piece of a document to that of the next. */
const CHUNK = 4_194_304;
/** Bytes read past a piece's end, so that what begins near it is seen whole. */
const OVERLAP = 262_144;

type Chunk = { position: number; length: number; /** Bytes that no other piece begins with. */ owned: number };

/** The pieces in which a document of this size is read. */
export function chunkPlan(size: number, chunk = CHUNK, overlap = OVERLAP): Chunk[] {
  const plan: Chunk[] = [];
  for (let position = 0; position < size; position += chunk) {
    const length = Math.min(size - position, chunk + overlap);
    plan.push({ position, length, owned: Math.min(chunk, length) });
  }
  return plan;
}

/** What a place is written under, wherever it stands. */
const MARKS = ['©xyz', 'com.apple.quicktime.location', 'GPSLatitude', 'GPSLongitude'].map(bytesIn);
const EXIF = bytesIn('Exif\0\0');
const TIFF = ['II*\0', 'MM\0*'].map(bytesIn);

/** Whether a piece of any document holds a place. Exif data that begins after `owned` is the next piece's to judge. */
export function scanChunk(bytes: Uint8Array, owned = bytes.length): 'clean' | 'location' | 'unreadable' {
  if (MARKS.some((mark) => find(bytes, mark) !== -1)) return 'location';
  for (let at = find(bytes, EXIF); at !== -1 && at < owned; at = find(bytes, EXIF, at + 1)) {
    if (!TIFF.some((start) => hasBytesAt(bytes, at + EXIF.length, start))) continue; // the letters alone
    const hasGps = hasGpsTag(bytes, at, bytes.length);
    if (hasGps !== false) return hasGps ? 'location' : 'unreadable';
  }
  return 'clean';
}

function find(bytes: Uint8Array, wanted: Uint8Array, from = 0): number {
  const [first = 0] = wanted;
  let at = bytes.indexOf(first, from);
  while (at !== -1 && !hasBytesAt(bytes, at, wanted)) at = bytes.indexOf(first, at + 1);
  return at;
}
