/*
 * Runs one fix through `exactPartOf` and `beaconRows` for two memberships and compares whole rows,
 * so an exact column that slipped into the second would fail it.
 */
import { expect, it } from 'vitest';
import { beaconRows, exactPartOf } from './beaconRows';

const NOW = Date.UTC(2026, 4, 1, 12);

it('lets no exact place leave the phone for a room that may not know it', () => {
  // Each value tests a limit: a time 5 s ahead is cut to `NOW`, an accuracy of 250 km to 100 km,
  // and a heading of 370 wraps to 10.
  const fix = { latitude: 52.52, longitude: 13.4, at: NOW + 5000, accuracy: 250_000, speed: null, heading: 370 };
  const before = { lat: 52.51, lng: 13.4, motion: null, at: NOW - 60_000 };
  const memberships = [
    { id: 'near', share_exact: true },
    { id: 'far', share_exact: false },
  ];
  const reading = { place: { cell: 'u33dbb', label: '' }, battery: null };
  const told = {
    captured_at: '2026-05-01T12:00:00.000Z',
    place_label: null,
    place_kind: 'neighbourhood',
    geohash6: 'u33dbb',
  };
  expect(beaconRows(memberships, NOW, reading, exactPartOf(fix, before, NOW), NOW)).toEqual([
    {
      member_id: 'near',
      ...told,
      exact_lat: 52.52,
      exact_lng: 13.4,
      exact_accuracy_m: 100_000,
      exact_speed_mps: 0, // within the accuracy, the way from the last place says nothing
      exact_heading_deg: 10,
      exact_motion: 'still',
      exact_at: '2026-05-01T12:00:00.000Z',
      exact_expires_at: '2026-05-02T00:00:00.000Z',
    },
    { member_id: 'far', ...told },
  ]);
});
