import { describe, expect, it } from 'vitest';
import { bytesIn } from '@/backend/models/bytes';
import { chunkPlan, scanChunk } from './locationScan';

/** An Exif block with one entry in its one directory. */
const exif = (tag: string) => `Exif\0\0II*\0\x08\0\0\0\x01\0${tag}${'\0'.repeat(10)}\0\0\0\0`;
const GPS = '\x25\x88';
const ORIENTATION = '\x12\x01';

const CHUNK = 100;
const OVERLAP = 50;

/** Reads a document as it is read before it is sent, in pieces that are small enough to try every place. */
function scan(document: string) {
  const bytes = bytesIn(document);
  for (const { position, length, owned } of chunkPlan(bytes.length, CHUNK, OVERLAP)) {
    const found = scanChunk(bytes.slice(position, position + length), owned);
    if (found !== 'clean') return found;
  }
  return 'clean';
}

it('reads a document in pieces that overlap', () => {
  expect(chunkPlan(0)).toEqual([]);
  expect(chunkPlan(Number.NaN)).toEqual([]);
  expect(chunkPlan(4_194_304)).toEqual([{ position: 0, length: 4_194_304, owned: 4_194_304 }]);
  expect(chunkPlan(4_194_305)).toEqual([
    { position: 0, length: 4_194_305, owned: 4_194_304 },
    { position: 4_194_304, length: 1, owned: 1 },
  ]);
});

describe('wherever it stands, also across the edge of two pieces', () => {
  it.each([
    ['©xyz', 'location'],
    ['com.apple.quicktime.location', 'location'],
    ['GPSLatitude', 'location'],
    ['GPSLongitude', 'location'],
    [exif(GPS), 'location'],
    [exif(ORIENTATION) + exif(GPS), 'location'],
    [exif(ORIENTATION), 'clean'],
    ['Exif\0\0 is how such a block begins', 'clean'],
    ['GPSLat, com.apple.quicktime and ©xy', 'clean'],
    [exif(ORIENTATION).replace('\x01\0', '\xff\xff'), 'unreadable'], // more entries than there are bytes
  ])('%j is %s', (mark, found) => {
    for (let before = 0; before < 2 * CHUNK; before++) {
      expect(scan('.'.repeat(before) + mark + '.'.repeat(CHUNK)), `after ${before} bytes`).toBe(found);
    }
  });
});
