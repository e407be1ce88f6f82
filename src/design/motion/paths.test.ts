import { expect, it } from 'vitest';
import { polylineLength, polylinePath, windowArriving, windowAt } from './paths';

it.each([
  ['at its own speed', 100, 0.406, 0.7384],
  ['faster when it would have to leave before the loop begins', 300, 0.02, 0.7948],
  ['at once on no path at all', 0, 0.62, 0.7043],
])('lets a dash arrive in time, %s', (_, length, from, to) => {
  const window = windowArriving(length, 34, 0.62, 403.2);
  expect(window.from).toBeCloseTo(from, 3);
  expect(window.to).toBeCloseTo(to, 3);
});

it('opens and closes an empty window in one step', () => {
  expect([0.49, 0.5, 0.51].map((t) => windowAt(t, 0.5, 0.5))).toEqual([0, 1, 1]);
});

it('writes and measures polylines, also those of one point and of none', () => {
  const points = [
    { x: 12.34, y: 4 },
    { x: 12.34, y: 7 },
    { x: 8.34, y: 7 },
  ];
  expect(polylinePath(points)).toBe('M12.3 4 L12.3 7 L8.3 7');
  expect(polylineLength(points)).toBe(7);
  expect([polylinePath(points.slice(0, 1)), polylineLength(points.slice(0, 1))]).toEqual(['M12.3 4', 0]);
  expect([polylinePath([]), polylineLength([])]).toEqual(['', 0]);
});
