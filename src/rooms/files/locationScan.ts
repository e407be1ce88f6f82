import { bytesIn, hasBytesAt } from '@/backend/models/bytes';
import { hasGpsTag } from '@/backend/models/jpegScan';

/** Bytes from the start of one piece of a document to that of the next. */
const CHUNK = 4_194_304;
/** Bytes read past a piece's end, so that what begins near it is seen whole. */
const OVERLAP = 262_144;

export type Chunk = { position: number; length: number; /** Bytes that no other piece begins with. */ owned: number };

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

const ALPHABET = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/';
const SKIPPED = 64;
const UNKNOWN = 65;
const VALUES = new Uint8Array(256).fill(UNKNOWN);
for (const [value, character] of [...ALPHABET].entries()) VALUES[character.charCodeAt(0)] = value;
for (const character of '= \t\n\v\f\r') VALUES[character.charCodeAt(0)] = SKIPPED;

/** The bytes of a Base64 text. Millions of characters at a time, so each costs one look-up. */
export function decodeBase64(text: string): Uint8Array {
  const bytes = new Uint8Array(Math.ceil((text.length * 3) / 4));
  let length = 0;
  let held = 0;
  let bits = 0;
  for (let i = 0; i < text.length; i++) {
    const value = VALUES[text.charCodeAt(i)] ?? UNKNOWN;
    if (value === UNKNOWN) throw new Error('Not base64.');
    if (value === SKIPPED) continue;
    held = (held << 6) | value;
    bits += 6;
    if (bits < 8) continue;
    bits -= 8;
    bytes[length++] = held >> bits; // an array of bytes keeps the lowest eight
  }
  return bytes.subarray(0, length);
}
