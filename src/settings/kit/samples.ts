// What the kit page shows in place of anybody's data.

export const none = () => {};

export const BARS = [5, 9, 14, 8, 16, 11, 6, 13, 18, 9, 7, 12, 15, 6, 10, 14, 8, 5, 11, 9, 6, 4];

/**
 * `as const` keeps each tone as its literal, such as 'sage', and not as a plain string, so it
 * still fits where only certain tones are accepted.
 */
export const PEOPLE = [
  { id: 'a', letter: 'A', tone: 'sage' },
  { id: 'b', letter: 'B', tone: 'rose' },
  { id: 'c', letter: 'C', tone: 'neutral' },
] as const;

export const SENDER = { name: 'Name', letter: 'N', tone: 'rose' } as const;

/**
 * Common fields for the street samples. It is spread first in each of them, so what a person sets
 * afterwards wins, as `stale` and `when` do for the second.
 */
const street = { userId: null, feeling: null, place: null, when: null, stale: false, name: 'Name' };

/**
 * A placed person has both a distance and a bearing; the paused one has `null` for both. The
 * distance is also written out in `line` and `sentence`, so a change of `km` has to be made in all
 * three.
 */
export const STREET_PEOPLE = [
  { ...street, id: 'a', tone: 'sage', placed: true, km: 3, bearing: 40, line: '3 km', sentence: 'Name is 3 km away' },
  {
    ...street,
    id: 'b',
    tone: 'rose',
    placed: true,
    km: 15,
    bearing: 220,
    stale: true,
    line: '15 km',
    when: 'Last update 0:00',
    sentence: 'Name is 15 km away',
  },
  {
    ...street,
    id: 'c',
    tone: 'neutral',
    placed: false,
    paused: true,
    km: null,
    bearing: null,
    line: 'Paused',
    sentence: 'Name is paused until 0:00',
  },
] as const;

/**
 * Goes from near to far, and ends with someone paused who has no distance.
 */
export const AROUND = [
  { id: 'a', letter: 'A', tone: 'sage', km: 0.8, label: 'A · 0.8 km', paused: false },
  { id: 'b', letter: 'B', tone: 'rose', km: 3, label: 'B · 3 km', paused: false },
  { id: 'c', letter: 'C', tone: 'gold', km: 8, label: 'C · 8 km', paused: false },
  { id: 'd', letter: 'D', tone: 'neutral', km: null, label: 'D · paused', paused: true },
] as const;

export const ANSWERS = [
  { key: 'home', label: 'Home now' },
  { key: 'way', label: 'On my way' },
  { key: 'later', label: 'Later' },
];
