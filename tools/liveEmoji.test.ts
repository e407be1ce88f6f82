import { readFileSync, readdirSync } from 'node:fs';
import { join } from 'node:path';
import { expect, it } from 'vitest';
import { EMOJI_TABLE, LIVE_EMOJI_NAMES } from '../src/ui/dev2/liveEmoji/emojiTable';
import { chunksOf } from './liveEmoji/webp';

const folder = join(import.meta.dirname, '../assets/images/emoji');

it('has a loop of the right length and a still for each live emoji, in a megabyte together', () => {
  const files = readdirSync(folder).map((name) => ({ name, bytes: readFileSync(join(folder, name)) }));
  expect(files.map(({ name }) => name)).toEqual(
    LIVE_EMOJI_NAMES.flatMap((name) => [`${name}.webp`, `${name}-still.png`]).sort(),
  );
  expect(Math.max(...files.map(({ bytes }) => bytes.length))).toBeLessThan(60_000);
  expect(files.reduce((sum, { bytes }) => sum + bytes.length, 0)).toBeLessThan(1_000_000);
  const lengths = files
    .filter(({ name }) => name.endsWith('.webp'))
    .map(({ name, bytes }) => [
      name.slice(0, -'.webp'.length),
      chunksOf(bytes).reduce((ms, { name: kind, data }) => ms + (kind === 'ANMF' ? data.readUIntLE(12, 3) : 0), 0),
    ]);
  expect(Object.fromEntries(lengths)).toEqual(
    Object.fromEntries(LIVE_EMOJI_NAMES.map((name) => [name, EMOJI_TABLE[name].ms])),
  );
});
