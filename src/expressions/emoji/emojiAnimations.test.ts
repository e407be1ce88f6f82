/*
 * Tests the loader with a Map as its disk and a table of answers as its service. Calling start
 * again gives a loader with empty memory on the same disk, which shows what is kept from one run
 * to the next. The codes in asked tell which requests were really made.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { NOTO_BASE } from '../emojiSequences';
import { createEmojiAnimations } from './emojiAnimations';

const HEART = '❤️';
const ANIMATION = '{ "layers": [] }';

let disk: Map<string, string>;
/**
 * By code: a text is the body of a good answer, a number is a status, and 0 is a lost connection.
 * A code without an entry gets 404.
 */
let service: Record<string, number | string>;
let asked: string[];

beforeEach(() => {
  vi.spyOn(console, 'error').mockReturnValue();
  disk = new Map();
  service = {};
  asked = [];
});

/** As after a start of the app: the disk has stayed. */
const start = () =>
  createEmojiAnimations(
    {
      cache: '',
      // A file that isn't there makes readText reject but size give null, and the loader has to
      // take both.
      readText: async (file) => disk.get(file) ?? Promise.reject(new Error('no such file')),
      size: async (file) => disk.get(file)?.length ?? null,
      write: async (file, text) => void disk.set(file, String(text)),
      remove: async (file) => void disk.delete(file),
    },
    async (address) => {
      const code = address.replace(NOTO_BASE, '').replace('/lottie.json', '');
      asked.push(code);
      const answer = service[code] ?? 404;
      if (answer === 0) throw new TypeError('Failed to fetch');
      return typeof answer === 'number' ? new Response('', { status: answer }) : new Response(answer);
    },
  );

it('asks once for each name of an emoji, and keeps what it heard', async () => {
  service = { 2764: ANIMATION };
  const animations = start();
  // The second call comes while the first is under way and shares its promise.
  const both = await Promise.all([animations.load(HEART), animations.load(HEART)]);
  expect(both).toEqual([{ layers: [] }, { layers: [] }]);
  expect(animations.held(HEART)).toBe(both[0]);
  // Answered from disk: a mark says that the first code has none, and the second has its file. So
  // asked stays at two.
  expect(await start().load(HEART)).toEqual({ layers: [] });
  expect(asked).toEqual(['2764_fe0f', '2764']);
});

it.each([
  ['no connection', 0],
  ['an error', 500],
  ['nonsense', 'layers'],
  ['something else', '{ "layers": 3 }'],
  ['a huge file', `{ "layers": ["${'a'.repeat(1_500_000)}"] }`],
])('asks again after %s', async (_, answer) => {
  // The second code has an animation, yet null is expected: a failure at the first code ends the
  // search instead of settling for the next.
  service = { '2764_fe0f': answer, 2764: ANIMATION };
  expect(await start().load(HEART)).toBeNull();
  service = { '2764_fe0f': ANIMATION };
  expect(await start().load(HEART)).toEqual({ layers: [] });
  expect(asked).toEqual(['2764_fe0f', '2764_fe0f']);
});

it('replaces a file that has broken', async () => {
  disk.set('noto-emoji/1f600.json', '{');
  service = { '1f600': 0 };
  expect(await start().load('😀')).toBeNull();
  // The broken file goes even though nothing could be fetched in its place.
  expect([...disk]).toEqual([]);
  service = { '1f600': ANIMATION };
  expect(await start().load('😀')).toEqual({ layers: [] });
  expect(disk.get('noto-emoji/1f600.json')).toBe(ANIMATION);
});

it('holds 32 in memory', async () => {
  const animations = start();
  // One more than memory holds, from 1f600 on, so just the first is pushed out.
  const emoji = Array.from({ length: 33 }, (_, n) => String.fromCodePoint(0x1f600 + n));
  for (const one of emoji) {
    service[(one.codePointAt(0) ?? 0).toString(16)] = ANIMATION;
    await animations.load(one);
  }
  expect(emoji.filter((one) => !animations.held(one))).toEqual(['😀']);
});
