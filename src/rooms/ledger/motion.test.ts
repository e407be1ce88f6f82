import { expect, it } from 'vitest';
import {
  headingOf,
  type LastExact,
  metresBetween,
  type Motion,
  motionOf,
  type PhoneFix,
  shouldWriteExact,
  speedOf,
} from './motion';

const HERE = { lat: 51.5, lng: -0.12 };
const NOW = 1_000_000_000;
/** A point some metres further north. */
const north = (metres: number) => ({ lat: HERE.lat + metres / 111_195.08, lng: HERE.lng });
const fix = (metres: number, fields: Partial<PhoneFix> = {}): PhoneFix => ({
  ...north(metres),
  at: NOW,
  accuracy: null,
  speed: null,
  heading: null,
  ...fields,
});
const before = (seconds: number) => ({ ...HERE, at: NOW - seconds * 1000 });

it('measures along the globe, also across the date line and to the other side', () => {
  expect(metresBetween({ lat: 51.5074, lng: -0.1278 }, { lat: 48.8566, lng: 2.3522 })).toBeCloseTo(343_557, -2);
  expect(metresBetween({ lat: 0, lng: 179.5 }, { lat: 0, lng: -179.5 })).toBeCloseTo(111_195, 0);
  expect(metresBetween({ lat: 0, lng: 0 }, { lat: 0, lng: 180 })).toBeCloseTo(20_015_114, 0);
});

it.each<[string, PhoneFix, ReturnType<typeof before> | null, number | null]>([
  ["the phone's own", fix(0, { speed: 3 }), null, 3],
  ['no faster than a plane', fix(0, { speed: 200 }), null, 150],
  ['the way since the last fix, when the phone has none', fix(600, { speed: -1 }), before(60), expect.closeTo(10, 3)],
  ['none within the accuracy', fix(20, { accuracy: 25 }), before(60), 0],
  ['unknown after too long', fix(600), before(301), null],
  ['unknown when time stood still', fix(600), before(0), null],
  ['unknown at first', fix(0), null, null],
])('the speed is %s', (_, next, previous, speed) => {
  expect(speedOf(next, previous)).toEqual(speed);
});

it.each<[number | null, Motion | null]>([
  [null, null],
  [-1, null],
  [Number.NaN, null],
  [0.59, 'still'],
  [0.6, 'walking'],
  [4.2, 'cycling'],
  [7.5, 'driving'],
])('%s m/s is %s', (speed, motion) => {
  expect(motionOf(speed)).toBe(motion);
});

it('keeps a heading within one turn', () => {
  expect([360, 725, -1, null].map(headingOf)).toEqual([0, 5, null, null]);
});

it.each<[string, Motion | null, number, Motion | null, number, boolean]>([
  ['far away', 'driving', 29, 'driving', 40, true],
  ['hardly away', 'driving', 29, 'driving', 5, false],
  ['due while moving', 'driving', 30, 'driving', 0, true],
  ['not due while still', 'still', 599, 'still', 0, false],
  ['due while still', 'still', 600, 'still', 0, true],
  ['at a halt', 'walking', 1, 'still', 0, true],
  ['without a motion that was known', 'still', 1, null, 0, true],
  ['older than the last', 'walking', -1, 'still', 500, false],
])('writes a fix that is %s', (_, motion, seconds, next, metres, writes) => {
  const last: LastExact = { ...before(seconds), motion };
  expect(shouldWriteExact(last, { ...fix(metres), motion: next }, NOW)).toBe(writes);
});

it('writes the first fix', () => {
  expect(shouldWriteExact(null, { ...fix(0), motion: null }, NOW)).toBe(true);
});
