/*
 * Checks the line and the time that a chat's row shows, and the day labels between messages, all
 * against one fixed `now` in one fixed time zone.
 */
import { expect, it, vi } from 'vitest';
import { toUnreadRow } from '@/backend/models/unread';
import { previewLine, rowWhen } from './chatRow';
import { dayBreaks } from './dayLabels';

const last = (kind: string, body: string | null, mine = false) =>
  toUnreadRow({ last_kind: kind, last_body: body, last_mine: mine });

// A system line never gets "You: ", even when it is the user's own, and a card with a blank body
// falls back to "Plan".
it.each([
  [undefined, null],
  [last('', 'Hi'), null],
  [last('text', '  Two\n\n lines ', true), 'You: Two lines'],
  [last('text', ' \n'), null],
  [last('photo', null, true), 'You: Photo'],
  [last('voice', null), 'Voice note'],
  [last('file', 'Menu.pdf'), 'Menu.pdf'],
  [last('card', ' ', true), 'You: Plan'],
  [last('system', ' Noor joined ', true), 'Noor joined'],
  [last('system', ''), null],
  [{ ...last('text', 'Still here'), lastExpiresAt: '2100-01-05 09:30:00+00' }, 'Still here'],
  [{ ...last('text', 'Long gone'), lastExpiresAt: '2020-01-05 09:30:00+00' }, null],
])('sums up what was said last (%#)', (row, line) => {
  expect(previewLine(row)).toBe(line);
});

// This has to come before the dates below, which are built in local time while the file loads.
vi.stubEnv('TZ', 'Europe/Berlin');
const now = new Date(2025, 2, 31, 0, 30); // the day before had 23 hours there
const at = (...[month, day, hour = 12, year = 2025]: [number, number, number?, number?]) =>
  new Date(year, month - 1, day, hour, 5).toISOString();

// Six days back, 25 March still goes by its weekday; seven back, the 24th needs its date.
it.each([
  ['', null],
  ['soon', null],
  [at(3, 31, 9), '9:05'],
  [at(3, 30, 23), 'Yesterday'],
  [at(3, 29), 'Saturday'],
  [at(3, 25), 'Tuesday'],
  [at(3, 24), 'Mon 24 Mar'],
  [at(4, 1), 'Tue 1 Apr'], // a clock that runs ahead
  [at(12, 31, 12, 2024), 'Tue 31 Dec 2024'],
])('dates a chat of %s', (time, words) => {
  expect(rowWhen(time, now)).toBe(words);
});

it('labels the first message of each day, whatever stands between', () => {
  // Times that can't be read get no label and don't end the day, so 22:00 on the 30th still
  // belongs to the day begun at 8:05.
  const times = ['soon', at(3, 30, 8), null, new Date(2025, 2, 30, 22), at(3, 31, 0)];
  expect(dayBreaks(times, now)).toEqual([null, 'Yesterday', null, null, 'Today']);
});
