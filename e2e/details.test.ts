import type { Page } from 'playwright';
import { expect } from 'vitest';
import { room } from '../supabase/tests/kit';
import { it, type Person } from './world';

const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).last().click();

/** The screens beneath stay in the page. */
const seen = (page: Page, words: string) => page.getByText(words).filter({ visible: true });

/** Brings the app to the front, where it reads anew what it shows. */
const comeBack = (page: Page) => page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));

/** Gives two people a chat of their own, as a yes to a request does. */
async function connect(asked: Person, asking: Person): Promise<string> {
  const { data: code } = await asked.client.rpc('my_personal_code');
  await asking.client.rpc('request_connection_counted', { p_code: code });
  const { data: open } = await asked.client.rpc('my_connections');
  const yes = { p_conn: open[0].connection_id, p_accept: true };
  return (await asked.client.rpc('respond_connection', yes)).data;
}

it('mutes, clears, blocks and deletes a chat from its info, with no way back into it', async ({ invite }) => {
  const [ada, noor] = [await invite('Ada'), await invite('Noor')];
  await Promise.all([ada.register(), noor.register()]);
  const id = await connect(ada, noor);
  await Promise.all([ada.open('/sky'), noor.open('/sky')]);
  const { page } = ada;
  const { data: connections } = await noor.client.rpc('my_connections');

  const write = (body: string) =>
    noor.client
      .from('messages')
      .insert({ constellation_id: id, sender_member_id: connections[0].member_id, kind: 'text', body })
      .throwOnError();

  await page.getByRole('tab', { name: /^Circles/ }).click();
  await press(page, /^Noor/);
  await page.waitForURL(`**/thread/${id}`);
  await write('Dinner?');
  await seen(page, 'Dinner?').first().waitFor();
  await press(page, 'Noor: contact info');

  const mute = page.getByRole('switch', { name: /^Mute notifications/ });
  await mute.click();
  const isMuted = async () => (await ada.client.from('chat_prefs').select('muted')).data?.[0]?.muted;
  await expect.poll(isMuted).toBe(true);
  await write('Dinner at eight?');

  await press(page, 'Disappearing messages, Off');
  await page.getByRole('radio', { name: '7 days' }).click();
  await page.getByRole('button', { name: 'Disappearing messages, 7 days' }).waitFor();
  await noor.page.goto(`/chat-info/${id}`);
  await noor.page.getByRole('button', { name: 'Disappearing messages, 7 days' }).waitFor();

  await press(page, 'Clear chat');
  await press(page, 'Clear chat');
  await page.getByText('Clear chat?').waitFor({ state: 'detached' });
  await press(page, 'Back');
  await expect.poll(() => seen(page, 'Dinner').count()).toBe(0);
  await noor.page.goto(`/thread/${id}`);
  await seen(noor.page, 'Dinner at eight?').first().waitFor();

  async function block() {
    await press(page, /^Noor: contact info/);
    await press(page, 'Block Noor');
    await press(page, 'Block Noor');
    await seen(page, "You blocked Noor. You don't see").waitFor();
  }
  const field = page.getByRole('textbox', { name: 'Message' });
  await block();
  await press(page, 'Back');
  await seen(page, 'You blocked Noor.').waitFor();
  expect([await field.count(), await page.getByRole('button', { name: / call/ }).count()]).toEqual([0, 0]);
  await press(page, 'Unblock');
  await field.waitFor();
  await block();
  await press(page, 'Unblock Noor');
  await press(page, 'Unblock Noor');
  await page.getByRole('button', { name: 'Check-in' }).waitFor();

  await noor.page.goto(`/chat-info/${id}`);
  await noor.page.getByRole('button', { name: 'Delete chat' }).waitFor();
  await press(page, 'Delete chat');
  await press(page, 'Delete chat');
  await page.waitForURL('**/signals');
  await seen(page, 'No circles yet.').waitFor();
  await page.goBack();
  expect(page.url()).not.toMatch(/thread|chat-info/);
  await comeBack(noor.page);
  await seen(noor.page, "You're not in this chat.").waitFor();
});

it('leaves a circle from its info, with no way back into it', async ({ backend, invite }) => {
  const [ada, noor] = [await invite('Ada'), await invite('Noor')];
  const [me, other] = [await ada.register(), await noor.register()];
  await room(backend.db, 'friends', [{ id: other }, { id: me }]);
  await ada.open('/sky');
  const { page } = ada;
  await page.getByRole('tab', { name: 'Circles' }).click();
  await page.getByRole('tab', { name: 'Groups' }).click();
  await press(page, /^Evening/);
  await press(page, 'Evening: circle info');
  await press(page, 'Leave Evening');
  await press(page, 'Leave Evening');
  await page.waitForURL('**/signals');
  await expect.poll(() => seen(page, 'Evening').count()).toBe(0);
  await page.goBack();
  expect(page.url()).not.toMatch(/thread|chat-info/);
});
