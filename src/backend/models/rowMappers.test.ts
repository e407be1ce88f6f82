/*
 * Runs each row mapper over proxy rows that answer the same wrong value for whatever column is
 * read, and fails when a mapper throws or when its answer takes 1,000 characters or more as JSON.
 */
import { expect, it } from 'vitest';
import { toChatPrefs } from './chatPrefs';
import { flareOf } from './checkIns';
import { toMessage } from './message';
import { toLayerChoice, toMemberChoice, toRoom, toRoomMember } from '@/rooms/room';
import { sparkOf } from '@/moments/spark';
import { toUnreadRow } from './unread';

const MAPPERS = Object.entries<(row: object) => unknown>({
  toMessage: (row) => ({ ...toMessage(row), gif: null, sticker: null }), // kept as they come
  toRoom,
  toRoomMember,
  toLayerChoice,
  toMemberChoice,
  sparkOf,
  flareOf,
  toUnreadRow,
  toChatPrefs,
});

const WRONG = [
  undefined,
  null,
  true,
  -1,
  Number.NaN,
  '',
  'soon',
  'x'.repeat(1_000_000),
  [],
  Array.from({ length: 100_000 }, () => null),
  {},
  { toString: 1, valueOf: 1 },
  Object.create(null),
];

it.each(MAPPERS)('%s bears rows whose columns are missing, wrong or endless', (_, map) => {
  for (const value of WRONG) {
    // A proxy needs no list of column names, so a column that a mapper starts to read later is
    // covered as well.
    const row = new Proxy({}, { get: () => value });
    const answer = map(row);
    expect(JSON.stringify(answer)?.length ?? 0).toBeLessThan(1_000);
  }
});
