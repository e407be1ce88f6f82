import { expect } from 'vitest';
import { room } from '../supabase/tests/kit';
import { it } from './world';

it('opens a room for two once the other one says yes, and closes it when one leaves', async ({ backend, invite }) => {
  const [ada, noor] = [await invite('Ada'), await invite('Noor')];
  const [adaId, noorId] = [await ada.register(), await noor.register()];
  await room(backend.db, 'friends', [{ id: adaId }, { id: noorId }]); // or she couldn't invite her
  const us = await room(backend.db, 'couple', [{ id: adaId }]);
  const invited = await ada.client.rpc('add_member', { p_constellation: us.id, p_user: noorId });
  expect(invited.error).toBeNull();

  await ada.open('/us');
  await ada.page.getByText('Invite sent to Noor.').waitFor();
  await noor.open('/couples');
  await noor.page.getByText('It opens when you both say yes.').waitFor();
  await noor.page.getByRole('button', { name: 'Accept' }).click();
  for (const { page } of [noor, ada]) {
    await page.getByRole('button', { name: 'Evening: couples info' }).waitFor({ timeout: 20_000 }); // without a reload
  }
  await ada.page.getByRole('button', { name: 'Send Miss you' }).click();
  await noor.page.getByText('Miss you', { exact: true }).nth(1).waitFor();

  await noor.client.rpc('leave_constellation', { p_constellation: us.id });
  await ada.page.getByText('It opens when you both say yes.').waitFor({ timeout: 10_000 });
});
