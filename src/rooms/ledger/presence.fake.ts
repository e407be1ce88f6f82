import type { PresenceEntry } from './presence';

/** Five past nine in the evening, on whatever clock the test runs. */
export const NOW = new Date(2026, 4, 1, 21, 5).getTime();
const MINUTE = 60_000;

export const ago = (minutes: number, ms = 0): string => new Date(NOW - minutes * MINUTE - ms).toISOString();
export const ahead = (minutes: number): string => ago(-minutes);

/** Somebody who shares nothing but that they are there. */
export const entry = (fields: Partial<PresenceEntry> = {}): PresenceEntry => ({
  memberId: 'maya',
  displayName: 'Maya',
  tone: 'sage',
  photoUri: null,
  glow: null,
  activity: null,
  placeLabel: null,
  placeKind: null,
  geohash6: null,
  distanceMetres: null,
  batteryPct: null,
  capturedAt: ago(5),
  expiresAt: null,
  darkUntil: null,
  isSelf: false,
  ...fields,
});
