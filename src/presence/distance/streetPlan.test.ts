/*
 * Pins the drawn town and the ways through it to exact values, so that a change in the order or
 * number of draws shows up here.
 */
import { expect, it } from 'vitest';
import { seeded, streakFrom, streetGrid } from './streetPlan';

it('draws the same numbers for the same text on every phone', () => {
  const draw = seeded('kit');
  expect([draw(), draw(), draw()]).toEqual([0.987632233183831, 0.3986775055527687, 0.1526534876320511]);
});

// The first draw sets the angle: -(18 + 14 * 0.98763) is about -31.827. Each building ends in one
// Z, so the split gives one piece more than there are buildings.
it('draws the same town for the same seed and size', () => {
  const { angle, rows, blocks, streaks } = streetGrid('kit', 300, 300);
  expect(angle).toBe(-31.826851264573634);
  expect([rows.length, rows[0]]).toEqual([26, -242.1571739469655]);
  expect(blocks.split('Z')).toHaveLength(457 + 1);
  expect(blocks).toMatch(/^M-254\.9 -240\.6H-234\.1V-227\.5H-254\.9Z/);
  expect([streaks.length, streaks[0]?.d]).toEqual([5, 'M91 54.9 L150 150']);
  expect(streetGrid('', 300, 300)).toEqual(streetGrid('velmora', 300, 300));
  expect(streetGrid('kit', 300, 300, 0).streaks).toEqual([]);
});

// The first way goes 6 to the street at 20, 50 along it and 20 to the centre, 76 in all. A tie
// goes to the centre's own street, an offset up to 0.5 gets no step of its own, and a point within
// 8 of the centre has no way.
it('leads along the streets to the centre', () => {
  const town = { angle: 0, rows: [-20, 0, 20] };
  const way = (x: number, y: number) => streakFrom(town, { x: 100 + x, y: 100 + y }, 200, 200);
  expect(way(50, 26)).toEqual({ d: 'M150 126 L150 120 L100 120 L100 100', length: 76 });
  expect(way(50, 10)).toEqual({ d: 'M150 110 L150 100 L100 100', length: 60 }); // as near to the next street
  expect(way(-50, 0.4)?.d).toBe('M50 100.4 L100 100');
  expect(way(5, -6)).toBeNull();
});
