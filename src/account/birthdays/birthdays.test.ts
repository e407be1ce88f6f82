/*
 * Follows the birthday cache through a real sequence of reads, saves, changes of owner and a
 * failed request, counting the requests to `birthday_of`. The steps build on each other, so their
 * order matters.
 */
import { expect, vi } from 'vitest';
import { withPeople } from '@/testing/people';

const it = withPeople(['Ada'], async () => ({
  ...(await import('./birthdays')),
  ...(await import('@/backend/data/owner')),
}));

const born = { month: 2, day: 29, year: 1992 };

it('asks once for whoever wants to know, and again after a change', async ({ ada }) => {
  const fetching = vi.spyOn(globalThis, 'fetch');
  const asked = () => fetching.mock.calls.filter(([url]) => String(url).endsWith('/birthday_of')).length;
  const forgotten = vi.fn<() => void>();
  const release = ada.onBirthdaysForgotten(forgotten);

  const ask = () => ada.birthdayOf(ada.id);
  expect(await Promise.all([ask(), ask(), ask()])).toEqual([null, null, null]);
  expect([await ask(), asked()]).toEqual([null, 1]); // that there is none is remembered too

  await ada.setMyBirthday(born);
  expect(forgotten).toHaveBeenCalledOnce();
  // The user's own birthday is read from the table and not through `birthday_of`, so the count
  // goes from 1 to just 2.
  expect([await ask(), await ada.myBirthday(), asked()]).toEqual([born, born, 2]);

  ada.setOwner(ada.id);
  const late = ask();
  ada.setOwner(null);
  // The late answer still reaches its asker, but it was written to the former owner's map, where
  // `knownBirthday` no longer looks.
  expect([await late, ada.knownBirthday(ada.id)]).toEqual([born, undefined]);
  // Once for the save and once for each change of owner: 1 + 2.
  expect(forgotten).toHaveBeenCalledTimes(3);

  fetching.mockRejectedValueOnce(new TypeError('fetch failed'));
  await expect(ask()).rejects.toThrow('fetch failed');
  // A failed read leaves no answer and is no longer under way, so the next call asks anew.
  expect(await ask()).toEqual(born);
  await ada.clearMyBirthday();
  expect(await ask()).toBeNull();
  release();
});
