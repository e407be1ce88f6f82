import type { Page } from 'playwright';
import { expect } from 'vitest';
import { openFilmSites } from './filmSites';
import { it, type Person } from './world';

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last();
const go = (page: Page, place: string) => page.getByRole('tab', { name: place }).click();
const says = (page: Page, words: string | RegExp) => page.getByText(words).last().waitFor();

/** Each has scanned the other's code, and all they have is a chat. */
async function connect(...people: [Person, Person]) {
  for (const person of people) await person.register();
  for (const [one, other] of [people, people.toReversed()] as [Person, Person][]) {
    const { data: code } = await other.client.rpc('my_personal_code');
    await one.client.rpc('request_connection_counted', { p_code: String(code) });
  }
}

it("takes two who have only ever chatted through a couple's evening, in a hurry", async ({ backend, invite }) => {
  const people = [await invite('Ada', { colorScheme: 'light' }), await invite('Noor')] as const;
  const [ada, noor] = people.map(({ page }) => page) as [Page, Page];
  await connect(...people);
  for (const page of [ada, noor]) await openFilmSites(page.context());
  await Promise.all(people.map((person) => person.open('/sky')));
  const rows = async (table: string) => (await backend.db.query(`select from ${table}`)).rows.length;

  await ada.getByRole('tab', { name: /^Couples/ }).click();
  await button(ada, 'Invite your partner').dblclick();
  await button(ada, 'Invite Noor to your couples room').dblclick();
  const sent = ada.getByText('Invite sent to Noor.');
  const isInSight = () => sent.evaluate((line) => line.getBoundingClientRect().bottom < innerHeight);
  await expect.poll(isInSight).toBe(true); // though the room's code has come in above it
  await noor.getByRole('tab', { name: /^Couples/ }).click();
  await button(noor, 'Accept').dblclick();
  await button(ada, 'Open your couples room').click(); // she was still looking at the invitation

  await button(ada, 'More').click();
  await button(ada, 'Room settings').click();
  await ada.getByRole('radio', { name: 'Garnet' }).click();
  await button(ada, 'Back').click();
  for (const [page, answer] of [
    [ada, 'The lake at night'],
    [noor, 'Your laugh'],
  ] as const) {
    await go(page, 'Games');
    await button(page, /^Answer$/).click();
    await page.getByRole('textbox', { name: 'Your answer' }).fill(answer);
    await button(page, /^Send$/).dblclick();
  }
  await Promise.all([says(ada, 'Your laugh'), says(noor, 'The lake at night')]);
  for (const page of [ada, noor]) await button(page, 'Back').click();

  await go(ada, 'Plans');
  await button(ada, /^Add a plan on/).click();
  await ada.getByLabel('Add: What you will do').fill('Dinner');
  await button(ada, 'Add the plan').dblclick();
  await go(noor, 'Plans');
  await noor.getByRole('checkbox', { name: 'Dinner' }).first().waitFor();
  expect(await rows('couple_plans')).toBe(1);

  for (const page of [ada, noor]) await go(page, 'Watch');
  await says(ada, 'Noor is here too');
  await ada.getByRole('textbox', { name: 'Video link' }).fill('https://youtu.be/abcdefghijk');
  await button(ada, 'Play with Noor').click();
  await button(noor, 'Play for both').click();
  await says(ada, 'Noor pressed play');
  await button(noor, 'Talk to Ada').dblclick();
  await button(ada, /^(Talk to Noor|Noor is in voice)/).click();
  await button(ada, 'Turn your mic on').click();
  await noor.getByLabel('Ada, talking').waitFor();
  for (const page of [ada, noor]) await button(page, 'Pause for both').waitFor(); // the film goes on under the talk

  for (const page of [ada, noor]) {
    await go(page, 'Games');
    await button(page, /^Dice\. /).click();
  }
  await button(ada, 'Roll the dice').dblclick();
  await says(noor, 'Ada rolled.');
  expect(await rows('couple_rolls')).toBe(1);

  for (const page of [ada, noor]) {
    await button(page, 'Close').click();
    await button(page, /: couples info$/).click();
    await button(page, /^Secret chat/).click();
    if (page === ada) await says(ada, "Noor hasn't opened secret chat yet.");
  }
  await ada.getByRole('textbox', { name: 'Write a secret message' }).fill('Under the fern');
  await button(ada, /^Send$/).dblclick();
  await noor.getByLabel('They: Under the fern').waitFor();

  const pin = async () => {
    for (const digit of '2468') await button(ada, new RegExp(`^${digit}$`)).click();
  };
  await button(ada, 'Back').click();
  await button(ada, /^Room lock/).click();
  await ada.getByRole('switch', { name: 'Lock the couples room' }).click();
  await pin();
  await button(ada, 'Next').click();
  await pin();
  await button(ada, 'Set PIN').click();
  await button(ada, 'Change PIN').or(button(ada, 'Not now')).waitFor();
  await ada.goto('/couples/secret');
  await ada.getByLabel(/^PIN, 0 of/).waitFor();
  expect(await ada.getByText('Under the fern').count()).toBe(0);
  await pin();
  await ada.getByLabel('You: Under the fern').waitFor();
});
