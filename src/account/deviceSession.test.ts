/*
 * Checks the wording and order of the device list as pure functions of their input. Times are
 * counted back from one fixed moment that is passed in, so the results don't depend on when the
 * tests run.
 */
import { expect, it } from 'vitest';
import { ago, buildLine, deviceA11y, modelLabel, sortDevices, toDeviceSession, versionLabel } from './deviceSession';

it.each<[maker: string | null, model: string | null, label: string]>([
  ['samsung', 'SM-A515F', 'Samsung SM-A515F'],
  ['Google', 'google Pixel  7', 'google Pixel 7'],
  [' motorola ', null, 'Motorola phone'],
  [null, 'Chrome on Linux', 'Chrome on Linux'],
  [' ', '', 'Android phone'],
  [null, 'x'.repeat(100), 'x'.repeat(80)],
])('calls %s %s', (maker, model, label) => {
  expect(modelLabel(maker, model)).toBe(label);
});

/**
 * Noon on 5 January, local time, as months count from zero. Ten days back then falls in the year
 * before, which brings the year into the label, and noon keeps a small clock shift from changing
 * the day.
 */
const now = new Date(2026, 0, 5, 12);
/**
 * Negative minutes give a time in the future, as from a phone whose clock runs ahead; 0.98 is just
 * under a minute.
 */
const back = (minutes: number) => new Date(now.getTime() - minutes * 60_000).toISOString();
const DAY = 1440;

it.each<[time: string | null, words: string]>([
  [back(-10), 'now'],
  [back(0.98), 'now'],
  [back(1), '1 minute ago'],
  [back(119), '1 hour ago'],
  [back(25 * 60), 'yesterday'],
  [back(6 * DAY), '6 days ago'],
  [back(10 * DAY), 'on 26 Dec 2025'],
  [null, 'at a time not known'],
  ['soon', 'at a time not known'],
])('%s was %s', (time, words) => {
  expect(ago(time, now)).toBe(words);
});

// The row without a session id is dropped. The text 'true' doesn't make a phone the current one,
// and 'preview' is no known variant, so 'silent' gets neither first place nor a build line.
it('reads rows that say little, puts this phone first and the longest silent last', () => {
  const rows = [
    { session_id: 'silent', is_current: 'true', variant: 'preview' },
    { session_id: 'old', last_active_at: back(60), variant: 'production', app_version: '1.2.0', model: 'Pixel' },
    { model: 'no session' },
    { session_id: 'this', is_current: true, variant: 'development', app_version: 'unknown' },
    { session_id: 'new', last_active_at: back(1) },
  ];
  const devices = sortDevices(rows.map(toDeviceSession).filter((device) => device !== null));
  expect(devices.map(({ sessionId }) => sessionId)).toEqual(['this', 'new', 'old', 'silent']);
  expect(devices.map(buildLine)).toEqual(['Velmora Dev', null, 'Velmora 1.2.0', null]);
  expect(devices.map((device) => deviceA11y(device, now))).toEqual([
    'A phone with no name yet, Velmora Dev, this phone',
    'A phone with no name yet, active 1 minute ago',
    'Pixel, Velmora 1.2.0, active 1 hour ago',
    'A phone with no name yet, active at a time not known',
  ]);
  expect(versionLabel(' ')).toBe('unknown');
});
