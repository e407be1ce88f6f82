import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { CHAT_FILE_MAX_BYTES, CHAT_VIDEO_MAX_MS } from '../../src/backend/models/attachments';
import { box, FTYP, joined, lengthInMs, track, uint32 } from '../../src/backend/models/mp4.fake';
import { scanMp4 } from '../../src/backend/models/mp4Scan';
import type { Measure } from '../run';
import { medianOf } from '../timing';

/** What it costs to look for a place in the largest video that a chat takes, once its bytes are there. */
export const measure: Measure = async (add) => {
  const folder = await mkdtemp(join(tmpdir(), 'velmora-bench-'));
  const file = join(folder, 'video.mp4');
  await writeFile(file, largestVideo());
  const theirs = await medianOf(20, () => readFile(file));
  const bytes = await readFile(file);
  const ours = await medianOf(20, async () => {
    const scan = scanMp4(bytes);
    if (!scan.ok) throw new Error(`The video was refused: ${scan.why}`);
  });
  await rm(folder, { recursive: true });
  add({ name: 'A 50 MB chat video scanned', ours, against: 'its bytes read', theirs, unit: 'ms' });
};

/** Seven minutes with the tables that a player needs: where each picture and each piece of sound lies, and its size. */
function largestVideo(): Uint8Array {
  const seconds = CHAT_VIDEO_MAX_MS / 1000;
  const pictures = sampleTables(seconds * 30, 4_000);
  const sound = sampleTables(seconds * 47, 340);
  const movie = box('moov', lengthInMs(CHAT_VIDEO_MAX_MS), track('vide', pictures), track('soun', sound));
  const media = new Uint8Array(CHAT_FILE_MAX_BYTES - FTYP.length - movie.length - 8);
  return joined(FTYP, movie, box('mdat', media));
}

function sampleTables(samples: number, size: number): Uint8Array {
  const sizes = Array.from({ length: samples }, (_, i) => Math.round(size * (1 + Math.sin(i * i) / 2)));
  let offset = 0;
  const offsets = sizes.map((one) => (offset += one));
  return box(
    'minf',
    box('stbl', box('stsz', uint32(0, 0, samples, ...sizes)), box('stco', uint32(0, samples, ...offsets))),
  );
}
