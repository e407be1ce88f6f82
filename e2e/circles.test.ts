import type { Page } from 'playwright';
import { it, type Person } from './world';

const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).click();

/** Brings the app to the front, where it reads anew what it shows. */
const comeBack = (page: Page) => page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));

/** The link in what is shared. Where there is no share sheet, a dialog shows it. */
async function shared(page: Page): Promise<string> {
  const text = await page.getByRole('alertdialog').innerText();
  await press(page, 'Cancel');
  return /http\S+/.exec(text)?.[0] ?? '';
}

/** Takes somebody who has an account, and nothing else yet, through the first screens. */
async function begin({ name, page, open }: Person) {
  await open('/');
  await page.getByRole('textbox', { name: 'Your name' }).fill(name);
  await press(page, 'Looks good');
  for (const [i, label] of ['Next', 'Next', 'Go to Home'].entries()) {
    await page.waitForURL(`**/intro/${i + 1}`);
    await page.getByRole('button', { name: label }).dblclick(); // in a hurry, and still past every page
  }
}

/** Leads a new person who has found their circle home, and there to its other member. */
async function findAtHome({ page }: Person, name: string) {
  await press(page, /^Not now/);
  await press(page, 'Go to Home');
  await comeBack(page);
  await press(page, new RegExp(`^${name}, `));
}

it('leads two new people into a circle, over an old link and a slip, where each sees what the other shares', async ({
  backend,
  invite,
}) => {
  const [ada, noor] = await Promise.all([invite('Ada'), invite('Noor')]);
  await Promise.all([ada.signUp(), noor.signUp()]);

  await begin(ada);
  await press(ada.page, 'Settings');
  await press(ada.page, 'Start a circle');
  await ada.page.getByRole('textbox', { name: 'Circle name' }).fill('Sunday people');
  await press(ada.page, 'Create circle');
  await press(ada.page, 'Share');

  const link = await shared(ada.page);
  await backend.db.query(`update public.join_codes set expires_at = now() - interval '50 minutes'`); // sent an hour ago

  await noor.page.goto(link);
  await noor.page.waitForURL('**/welcome');
  await begin(noor);
  for (const answer of ['Not now', 'Let them in']) {
    await noor.page.getByRole('switch', { name: /^Place/ }).click();
    await press(noor.page, 'Ask to join Sunday people');
    await noor.page.getByText('Request sent').waitFor();
    await press(ada.page, answer);
    if (answer === 'Not now') await noor.page.goto(link);
  }
  await ada.page.getByText('Just joined').waitFor();
  await noor.page.waitForURL('**/permissions/location'); // by itself
  await press(ada.page, 'Done');

  await Promise.all([findAtHome(ada, 'Noor'), findAtHome(noor, 'Ada')]);
  await ada.page.getByLabel("Place, Noor isn't sharing this with this circle").waitFor();
  await noor.page.getByLabel('Place, No update yet').waitFor();
  await noor.page.getByLabel("Battery, Ada isn't sharing this with this circle").waitFor();
});

it('gives two people a chat once one has said yes to the other, and takes it from both', async ({ invite }) => {
  const [ada, noor] = await Promise.all([invite('Ada'), invite('Noor')]);
  await Promise.all([ada.register(), noor.signUp()]);
  await ada.open('/sky');

  await press(ada.page, 'Share your code');
  await noor.page.goto(await shared(ada.page));
  await noor.page.waitForURL('**/welcome');
  await begin(noor);
  await press(noor.page, 'Send request');
  await noor.page.getByText('Request sent. You can chat once they accept.').waitFor();
  await comeBack(ada.page);
  await press(ada.page, 'See');
  await press(ada.page, 'Accept Noor');
  await ada.page.waitForURL('**/thread/*');
  await comeBack(noor.page);
  await noor.page.getByRole('button', { name: 'Open chat with Ada' }).waitFor();
  await noor.page.goto('/'); // the first start with somebody to share with
  await noor.page.waitForURL('**/permissions/location');
  await press(noor.page, /^Not now/);
  await press(noor.page, 'Go to Home');

  await ada.page.goto(ada.page.url().replace('/thread/', '/members/'));
  await press(ada.page, 'End connection');
  await press(ada.page, 'Delete chat');
  await ada.page.waitForURL('**/signals');
  await comeBack(noor.page);
  await noor.page.getByText('Add someone to see the distance').waitFor();
});
