/*
 * Checks the rules that turn watch history, plans and chat messages into traces, and those that
 * merge traces with kept memories into one list. Small builders fill in whole records, so each
 * test states just the fields that matter to it. Nothing is mounted or fetched: plain values go
 * in, and the results are compared. Times are built around one local noon, which keeps the days
 * the same in whatever time zone the tests run.
 */
import { expect, it } from 'vitest';
import { toMessage } from '@/backend/models/message';
import type { WatchHistoryEntry } from '@/watch/data/sessions';
import { itemTitle } from '@/watch/rules/items';
import type { CoupleMemory } from '../data/memories';
import type { CouplePlan } from '../data/plans';
import { byYear, cardDay, mergeMemories } from './memoryList';
import { localDay, photoTraces, planTraces, traceWho, traceWord, watchTraces, youtubeThumb } from './memoryTraces';

/**
 * Two different strings on purpose: history and plans name a person by user id, messages by
 * membership.
 */
const ids = { me: 'ines', memberId: 'ines here' };
/**
 * Months count from 0, so this is 5 March 2027.
 */
const noon = new Date(2027, 2, 5, 12).getTime();
const HOUR = 3_600_000;

/**
 * `title` and `videoId` belong inside the item, so they are taken out first; the other fields
 * override the entry itself.
 */
const watched = (fields: Partial<WatchHistoryEntry> & { title?: string | null; videoId?: string }) => {
  const { title = null, videoId = 'abcdefghijk', ...rest } = fields;
  const item = { source: 'youtube', videoId, url: null, title } as const;
  const entry = { id: '1', userId: 'ines', item, position: 0, duration: null, together: true, finished: false };
  return { ...entry, updatedAt: noon, thumbnail: null, sourceName: null, aloneAt: null, togetherAt: null, ...rest };
};
const plan = (fields: Partial<CouplePlan>): CouplePlan => ({
  id: 'p',
  kind: 'date',
  title: 'Dinner',
  note: null,
  addedBy: 'noor',
  doneBy: null,
  doneAt: null,
  onDate: null,
  atTime: null,
  createdAt: noon,
  ...fields,
});

it('shows once what they watched together, as of the last time, and nothing that one of them watched alone', () => {
  // The first two entries are one video seen by each partner and become one trace. The third has
  // neither a `togetherAt` nor the `together` flag, so it is dropped.
  const traces = watchTraces(
    [
      watched({ togetherAt: noon }),
      watched({ userId: 'noor', togetherAt: noon + HOUR, title: 'The  Film' }),
      watched({ userId: 'noor', together: false, videoId: 'zzzzzzzzzzz' }),
    ],
    ids,
    itemTitle,
  );
  // The later entry sets the time. The title comes from the entry that has one, with its double
  // space left as written.
  expect(traces).toMatchObject([{ key: 'watch:yt:abcdefghijk', title: 'The  Film', at: noon + HOUR, by: 'both' }]);
  expect(traces[0]?.thumb).toEqual({ kind: 'web', uri: youtubeThumb('abcdefghijk') });
  expect([youtubeThumb('../../x'), youtubeThumb(null)]).toEqual([null, null]);

  // `planTraces` compares titles without regard to case and spacing: ' the film ' and 'The  Film'
  // both become 'the film', so the plan gets the video's picture. The plan without a creation time
  // gives no trace, which leaves `dinner` undefined.
  const [film, other, dinner] = planTraces(
    [
      plan({ kind: 'watch', title: ' the film ', onDate: '2027-03-05' }),
      plan({ kind: 'watch', title: 'Another', doneAt: noon, addedBy: 'ines' }),
      plan({ createdAt: null }),
    ],
    ids,
    traces,
  );
  expect(film).toMatchObject({ thumb: traces[0]?.thumb, by: 'partner', open: { view: 'calendar' } });
  expect(other).toMatchObject({ thumb: { glyph: 'watch' }, by: 'me', open: { view: 'lists' } });
  expect(dinner).toBeUndefined();
  expect([film && traceWord(film), other && traceWord(other)]).toEqual(['Planned', 'Plan, done']);
  expect([traceWho('both', 'Noor'), traceWho('me', 'Noor'), traceWho(null, 'Noor')]).toEqual([
    'You and Noor',
    'You',
    null,
  ]);
});

it('shows only the photos that still show in the chat', () => {
  const photo = (id: string, fields: object = {}) =>
    toMessage({
      id,
      kind: 'photo',
      media_path: `${id}.jpg`,
      sender_member_id: 'noor here',
      created_at: new Date(noon).toISOString(),
      ...fields,
    });
  // All but the first are left out, each for a reason of its own. The blank body of the first
  // falls back to 'A photo'.
  const messages = [
    photo('new', { body: '  ' }),
    photo('cleared', { created_at: new Date(noon - 2 * HOUR).toISOString() }),
    photo('expired', { expires_at: new Date(noon).toISOString() }),
    photo('deleted', { deleted_at: new Date(noon).toISOString() }),
    photo('hidden'),
    photo('voice', { kind: 'voice' }),
  ];
  // One millisecond past noon, so a photo that expired at noon is gone. The chat was cleared at
  // 11:00, after the photo of 10:00.
  const view = { now: new Date(noon + 1), clearedBefore: new Date(noon - HOUR).toISOString(), hidden: ['hidden'] };
  expect(photoTraces(messages, ids, view)).toMatchObject([{ key: 'photo:new', title: 'A photo', by: 'partner' }]);
});

it('puts the latest day first, and what they kept of a day after what they did on it', () => {
  const kept = (id: string, happenedOn: string): CoupleMemory => ({
    id,
    author: 'ines',
    kind: 'note',
    title: id,
    body: null,
    mediaPath: null,
    happenedOn,
  });
  // Both plans were made on 5 March, at 12:00 and 13:00, and are passed in with the older one
  // first, so their order in the result comes from sorting.
  const traces = planTraces([plan({ id: 'older' }), plan({ id: 'newer', createdAt: noon + HOUR })], ids);
  const day = localDay(noon);
  const memories = [kept('tomorrow', '2027-03-06'), kept('first', day), kept('second', day), kept('old', '2026-12-31')];
  const entries = mergeMemories(memories, traces);
  expect(entries.map(({ key }) => key)).toEqual([
    'kept:tomorrow',
    'plan:newer',
    'plan:older',
    'kept:first',
    'kept:second',
    'kept:old',
  ]);
  // The five of 2027 are the two plans and the memories 'tomorrow', 'first' and 'second'.
  expect(byYear(entries).map(({ year, entries: cards }) => [year, cards.length])).toEqual([
    ['2027', 5],
    ['2026', 1],
  ]);
  expect(mergeMemories(memories, traces, 'kept')).toHaveLength(4);
  expect(mergeMemories(memories, traces, 'photo')).toEqual([]);
  // There is no month 13, so that key comes back unchanged.
  expect([cardDay(day), cardDay('2027-13-01')]).toEqual(['5 Mar', '2027-13-01']);
});
