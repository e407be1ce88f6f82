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

  await ada.page.getByRole('button', { name: 'Evening: couples info' }).click();
  await ada.page.waitForURL('**/couples/info');
  await noor.client.rpc('leave_constellation', { p_constellation: us.id });
  const closed = ada.page.getByText('Your couples room with Noor was closed.').filter({ visible: true });
  await closed.waitFor({ timeout: 10_000 });
});

it('goes with two people from the invitation to the end', async ({ backend, invite }) => {
  const [ada, noor] = [await invite('Ada'), await invite('Noor')];
  const [adaId, noorId] = [await ada.register(), await noor.register()];
  await room(backend.db, 'friends', [{ id: adaId }, { id: noorId }]);

  await ada.open('/partner');
  await ada.page.getByRole('button', { name: 'Invite Noor to your couples room' }).click();
  await ada.page.getByText('Invite sent to Noor. The first to accept is your partner.').waitFor();
  await noor.open('/couples');
  await noor.page.getByRole('button', { name: 'Accept' }).click();
  await noor.page.getByRole('button', { name: 'Noor and Ada: couples info' }).waitFor({ timeout: 20_000 });
  const { rows } = await backend.db.query<{ id: string }>(`select id from constellations where kind = 'couple'`);
  const [us] = rows;

  await ada.page.goto('/couples/settings');
  await ada.page.getByRole('radio', { name: 'Ocean' }).click();
  await noor.page.goto('/couples/settings');
  await noor.page.getByRole('radio', { name: 'Ocean', checked: true }).waitFor();

  const question = `/couples/reveal?round=daily:${new Date().toISOString().slice(0, 10)}`;
  await ada.page.goto(question);
  await noor.page.goto(question);
  await ada.page.getByRole('textbox', { name: 'Your answer' }).fill('The lake at night');
  await ada.page.getByRole('button', { name: 'Send' }).click();
  await ada.page.getByText("Sent. Noor hasn't answered yet.").waitFor();
  await noor.page.getByText('Ada picked one. Pick yours to see.').waitFor();
  await noor.page.getByRole('textbox', { name: 'Your answer' }).fill('Your laugh');
  await noor.page.getByRole('button', { name: 'Send' }).click();
  await noor.page.getByText('The lake at night', { exact: true }).waitFor();
  await ada.page.getByText('Your laugh', { exact: true }).waitFor();

  await ada.page.goto('/couples/memory');
  await ada.page.getByRole('tab', { name: 'Photo' }).click();
  const chooser = ada.page.waitForEvent('filechooser');
  await ada.page.getByRole('button', { name: 'Choose a photo' }).click();
  await (await chooser).setFiles({ name: 'lake.png', mimeType: 'image/png', buffer: await noor.page.screenshot() });
  await ada.page.getByRole('img', { name: 'The photo you chose' }).waitFor();
  await ada.page.getByRole('textbox', { name: 'Title' }).fill('The lake');
  await ada.page.getByRole('button', { name: 'Save memory' }).click();
  await noor.page.goto('/couples?place=memories');
  const lake = noor.page.getByRole('button', { name: /^The lake, .*, kept by Ada$/ });
  await lake.click();
  await lake.locator('img').waitFor();
  const [file] = (await backend.db.query<{ media_path: string }>('select media_path from couple_memories')).rows;

  await ada.page.goto('/couples');
  await noor.page.goto('/couples/info');
  await noor.page.getByRole('button', { name: 'Leave the room' }).click();
  await noor.page.getByRole('button', { name: 'Close the room' }).click();
  await noor.page.waitForURL('**/you');
  await ada.page.getByText('It opens when you both say yes.').waitFor({ timeout: 10_000 });
  for (const { client } of [ada, noor]) {
    const tables = ['couple_answers', 'couple_memories', 'couple_settings'] as const;
    const reads = tables.map((table) =>
      client
        .from(table)
        .select()
        .eq('constellation_id', us?.id ?? ''),
    );
    expect((await Promise.all(reads)).map(({ data }) => data)).toEqual([[], [], []]);
  }
  const { error } = await noor.client.storage.from('media').download(file?.media_path ?? '');
  expect(error).not.toBeNull(); // its author has it until the upkeep takes it
});
