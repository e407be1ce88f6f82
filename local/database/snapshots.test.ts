import { randomUUID } from 'node:crypto';
import { setTimeout } from 'node:timers/promises';
import { expect, it, vi } from 'vitest';
import { snapshot } from './snapshots';

it('makes one for all who wait, and lets them fail together', async () => {
  const state = randomUUID();
  const make = vi.fn<() => Promise<Blob>>(async () => {
    await setTimeout(100);
    if (make.mock.calls.length === 1) throw new Error('a.sql:3: no');
    return new Blob(['x']);
  });
  const all = () => Promise.allSettled([1, 2, 3].map(async () => (await snapshot('test', state, make)).arrayBuffer()));
  expect((await all()).map((one) => one.status === 'rejected' && String(one.reason))).toEqual(
    Array(3).fill('Error: a.sql:3: no'),
  );
  expect(make).toHaveBeenCalledTimes(1);
  expect((await all()).map((one) => one.status === 'fulfilled' && Buffer.from(one.value).toString())).toEqual(
    Array(3).fill('x'),
  );
  expect(make).toHaveBeenCalledTimes(2);
});
