/*
 * Checks how one person's state reaches another, with Ada acting in her browser and Noor's home
 * screen showing the outcome. Both are registered first and then put in one room, since the room
 * is made from their ids. Some steps go through Ada's `client` straight to the backend, to set up
 * what a press on her page is not the point of. What Noor sees is found by the accessible name of
 * Ada's card, which carries feeling, activity and distance in one text.
 */
import { expect } from 'vitest';
import { people, room } from '../supabase/tests/kit';
import { it } from './world';

it('tells the others how somebody is, asks three of them, and ends a pause by itself', async ({ backend, invite }) => {
  // The two places differ by 0.04° of latitude, about 4.4 km, which the card is expected to give
  // as 5 km.
  const [ada, noor] = [
    await invite('Ada', { place: { latitude: 52.52, longitude: 13.4 } }),
    await invite('Noor', { place: { latitude: 52.56, longitude: 13.4 } }),
  ];
  const [me, other] = [await ada.register(), await noor.register()];
  // Sam and Tom exist in the database only. No page is opened for them, so nobody answers what
  // they are asked.
  const [sam, tom] = await people(backend.db, 'Sam', 'Tom');
  // `member` leads from a person's id to their id within this room, and check-ins are addressed to
  // the latter.
  const { id, member } = await room(backend.db, 'friends', [{ id: me }, { id: other }, sam, tom]);
  await Promise.all([ada.open('/sky'), noor.open('/sky')]);
  const { client, page } = ada;
  /** On Noor's home, sooner than it looks by itself, which is every 60 s. */
  const card = (words: RegExp) => noor.page.getByRole('button', { name: words }).waitFor({ timeout: 20_000 });

  await page.getByRole('button', { name: 'You. Set your feeling.' }).click();
  await page.getByRole('radio', { name: 'excited' }).click();
  await page.getByRole('button', { name: 'Travelling' }).click();
  await page.getByRole('button', { name: 'Set feeling' }).click();
  await card(/^Ada, excited, Travelling, 5 km/);

  const unanswered = { p_constellation: id, p_to_member: member[tom.id], p_kind: 'home_safe', p_body: 'Home safe?' };
  // Tom needs two open check-ins before the dialog is used, because the hint awaited below counts
  // them.
  for (const _ of [1, 2]) expect((await client.rpc('send_flare', unanswered)).error).toBeNull();
  await page.getByRole('button', { name: 'Send Noor a check-in' }).click();
  await page.getByRole('radio', { name: /^Free to talk/ }).click();
  for (const name of ['Sam', 'Tom']) await page.getByRole('checkbox', { name }).click();
  // The three are Noor, whose button opened the dialog, and the two ticked above.
  await page.getByRole('button', { name: 'Send to 3 people' }).click();
  await page.getByText("Tom hasn't answered your last 2 check-ins.").waitFor();
  await page.getByRole('button', { name: 'Send to Tom' }).waitFor();
  // Tom is left out of the first sending and gets a button of his own instead, so just two rows
  // are expected. The kind keeps his earlier `home_safe` ones out, and both sides are sorted
  // because the query promises no order.
  const sent = await backend.db.query(`select to_member from flares where kind = 'free_to_talk'`);
  expect(sent.rows.map((flare) => flare.to_member).sort()).toEqual([member[other], member[sam.id]].sort());
  await page.getByRole('button', { name: 'Close' }).last().click();

  async function pauseFor(seconds: number) {
    const until = new Date(Date.now() + seconds * 1_000).toISOString();
    const pause = { p_until: until, p_auto_relight: true, p_allow_flares_from: [] };
    expect((await client.rpc('go_dark', pause)).error).toBeNull(); // on another phone of hers
    // Ada's page did not make this change itself; the event makes it look again, as if she had
    // just come back to the app.
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  }
  await pauseFor(3_600);
  await Promise.all([card(/^Ada, Location paused · back at/), page.getByText('Sharing paused').waitFor()]);
  // Replaces the hour with five seconds. Nothing ends this pause by a call, and the feeling and
  // activity set at the start have to be back afterwards.
  await pauseFor(5);
  await Promise.all([card(/^Ada, excited, Travelling, 5 km/), page.getByText("You're sharing").waitFor()]);
});

it('takes from the others what somebody turns off, and brings them the answer to a check-in', async ({
  backend,
  invite,
}) => {
  const [ada, noor] = [
    await invite('Ada', { place: { latitude: 52.52, longitude: 13.4 } }),
    await invite('Noor', { place: { latitude: 52.56, longitude: 13.4 } }),
  ];
  const [me, other] = [await ada.register(), await noor.register()];
  const { id, member } = await room(backend.db, 'friends', [{ id: me }, { id: other }]);
  await Promise.all([ada.open('/sky'), noor.open('/sky')]);
  const card = (words: RegExp) => noor.page.getByRole('button', { name: words }).waitFor({ timeout: 20_000 });

  // The distance has to be seen first, so that its absence later is the work of the switch.
  await card(/^Ada, .*5 km/);
  await ada.page.goto('/beacon');
  await ada.page.getByRole('switch', { name: 'Place, Evening' }).click();
  await ada.page.getByRole('button', { name: 'Turn off' }).click();
  await card(/^Ada, Not sharing their place here/);

  const question = { p_constellation: id, p_to_member: member[other], p_kind: 'home_safe', p_body: 'Home safe?' };
  expect((await ada.client.rpc('send_flare', question)).error).toBeNull();
  await Promise.all([ada, noor].map(({ page }) => page.goto(`/thread/${id}`)));
  // No ready-made messages of the same words stand under the answers, or a press there would leave the question open.
  await noor.page.getByRole('button', { name: "I'm home", exact: true }).waitFor();
  expect(await noor.page.getByRole('button', { name: "Send I'm home" }).count()).toBe(0);
  await noor.page.getByRole('button', { name: "I'm home", exact: true }).click();
  await ada.page
    .getByText(/Noor answered: I'm home/)
    .first()
    .waitFor();
});
