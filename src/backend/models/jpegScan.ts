import { type Bytes, bytesIn, bytesOf, hasBytesAt, viewOf } from './bytes';

const EXIF = bytesIn('Exif\0\0');
const APP1 = 0xe1;
const START_OF_SCAN = 0xda;
const END_OF_IMAGE = 0xd9;
const GPS_POINTER = 0x8825;
/** A camera writes two. */
const MOST_DIRECTORIES = 17;

/** Whether a JPEG's Exif data holds a place. Reads up to the picture itself and never throws. */
export function scanJpeg(data: Bytes): 'clean' | 'location' | 'unreadable' {
  const bytes = bytesOf(data);
  if (bytes[0] !== 0xff || bytes[1] !== 0xd8) return 'unreadable';
  let at = 2;
  while (at + 4 <= bytes.length) {
    const [start, marker = 0, high = 0, low = 0] = bytes.subarray(at, at + 4);
    if (start !== 0xff || marker === END_OF_IMAGE) return 'unreadable';
    if (marker === START_OF_SCAN) return 'clean';
    if (marker === 0xff) {
      at += 1; // a byte that fills up, before the marker proper
    } else if (marker === 0x01 || (marker >= 0xd0 && marker <= 0xd8)) {
      at += 2; // these have no length
    } else {
      const end = at + 2 + high * 256 + low;
      if (end < at + 4 || end > bytes.length) return 'unreadable';
      if (marker === APP1 && hasBytesAt(bytes, at + 4, EXIF)) {
        const hasGps = hasGpsTag(bytes, at + 4, end);
        if (hasGps !== false) return hasGps ? 'location' : 'unreadable';
      }
      at = end;
    }
  }
  return 'unreadable';
}

/**
 * Whether the Exif block that begins at `start` and ends before `end` points to GPS data, which it does from one of its
 * main directories. Null when it is malformed.
 */
export function hasGpsTag(data: Bytes, start: number, end: number): boolean | null {
  const view = viewOf(data);
  const limit = Math.min(end, view.byteLength);
  const header = start + EXIF.length;
  if (header + 8 > limit) return null;
  const order = view.getUint16(header);
  const isLittle = order === 0x4949;
  if (!isLittle && order !== 0x4d4d) return null;

  let offset = view.getUint32(header + 4, isLittle);
  for (let read = 0; offset !== 0; read++) {
    const entries = header + offset + 2;
    if (read === MOST_DIRECTORIES || entries > limit) return null;
    const next = entries + view.getUint16(entries - 2, isLittle) * 12;
    if (next + 4 > limit) return null;
    for (let entry = entries; entry < next; entry += 12) {
      if (view.getUint16(entry, isLittle) === GPS_POINTER) return true;
    }
    offset = view.getUint32(next, isLittle);
  }
  return false;
}
