/*
 * Shows ListsBody in a browser against made-up answers, where each reading of items waits until
 * the test lets it through. It ticks an item, goes to the other list and comes back.
 */
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { idOf, SignedIn } from '@/testing/signedIn';
import { ListsBody } from './ListsBody';

it('reads what stands on a list once it is opened, and shows it at once when it is opened again', async () => {
  const on = { [idOf(1)]: ['Leeks'], [idOf(2)]: ['Tickets', 'Cards'] };
  const asked: string[] = [];
  // Each waiting request puts its own resolver here, so a call lets only the latest one through.
  let answer = () => {};
  const answers = {
    lists: () => [
      { id: idOf(1), title: 'Soup' },
      { id: idOf(2), title: 'Trip' },
    ],
    async list_items({ method, url }: { method: string; url: URL }) {
      if (method !== 'GET') return []; // the tick, which no answer knows of yet
      // The filter arrives as "eq." and the id, so the first three characters are cut off.
      const id = url.searchParams.get('list_id')?.slice('eq.'.length) ?? '';
      asked.push(id);
      await new Promise<void>((resolve) => (answer = resolve));
      return on[id]?.map((body, n) => ({ id: `${id} ${n}`, body }));
    },
  };
  const release = show(
    <SignedIn answers={answers}>
      <ListsBody roomId={idOf(9)} />
    </SignedIn>,
  );
  const left = (count: string) => expect.element(page.getByText(`${count} left`));
  // Only the first list has been asked for; the second waits until it is opened.
  await expect.poll(() => asked).toEqual([idOf(1)]);
  await expect.element(page.getByLabelText('Loading lists')).toBeVisible();
  expect(page.getByText(/ left$/).query()).toBeNull();
  answer();
  await left('1 of 1').toBeVisible();
  await page.getByText('Leeks').click();
  await left('0 of 1').toBeVisible();

  await page.getByText('Trip').click();
  await expect.poll(() => asked.at(-1)).toBe(idOf(2));
  answer();
  await left('2 of 2').toBeVisible();
  // The reading and the tick were kept, so the count is back without another call of `answer`.
  await page.getByText('Soup').click();
  await left('0 of 1').toBeVisible(); // nothing has been answered since
  release();
});
