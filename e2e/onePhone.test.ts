import type { Page } from 'playwright';
import { expect } from 'vitest';
import { kept } from './kept';
import { it, type Person } from './world';

const PASSWORD = 'evening-light';
const BACKEND = /\/(auth|rest|functions|storage)\/v1\//;

/** An account with a password, and no profile yet. */
async function join({ client, signUp }: Person) {
  await signUp();
  expect((await client.rpc('sign_in_setup')).error).toBeNull();
  expect((await client.auth.updateUser({ password: PASSWORD })).error).toBeNull();
}

/** Signs in, and finds a profile screen that knows nobody's name. */
async function signIn(page: Page, email: string) {
  await page.goto('/email');
  expect(await page.getByLabel('Email', { exact: true }).inputValue()).toBe('');
  await page.getByLabel('Email', { exact: true }).fill(email);
  await page.getByLabel('Password', { exact: true }).fill(PASSWORD);
  await page.getByRole('button', { name: 'Sign in', exact: true }).click();
  await page.getByRole('heading', { name: 'Hi, there.' }).waitFor();
  expect(await page.getByRole('textbox', { name: 'Your name' }).inputValue()).toBe('');
}

async function choosePicture(page: Page) {
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: /^Add a profile picture/ }).click();
  await (await chooser).setFiles('assets/images/welcome/curls.webp');
  await page.getByRole('button', { name: 'Use photo' }).click();
  await page.getByRole('button', { name: 'Change your profile picture' }).waitFor();
}

async function makeProfile(page: Page, name: string) {
  await page.getByRole('textbox', { name: 'Your name' }).fill(name);
  await page.getByRole('button', { name: 'Looks good' }).click();
  await page.waitForURL('**/intro/1');
}

it('shows nothing of one person to the next on the same phone, however they left', async ({ backend, invite }) => {
  const [ada, noor, sam] = [await invite('Ada'), await invite('Noor'), await invite('Sam')];
  await Promise.all([join(ada), join(noor)]);
  const { page } = ada;
  const phone = page.context();

  async function expectNothingOf({ name, email }: Person) {
    await page.waitForURL('**/welcome');
    const isTheirs = (text: string) =>
      [name, email].some((word) => text.includes(word)) ||
      /^(sb-|file:|velmora\.(account|journey|remember))/.test(text);
    await expect.poll(async () => (await kept(page)).filter(isTheirs)).toEqual([]);
  }

  // Opens as she left it while the backend can't be reached. Where her account can't be read from the phone either, signs
  // out, and closes the app while the backend has not answered.
  await signIn(page, ada.email);
  await choosePicture(page);
  await makeProfile(page, 'Ada');
  expect(await kept(page)).toContainEqual(expect.stringMatching(/^file:/));
  await phone.route(BACKEND, (route) => route.abort());
  await page.goto('/');
  await page.waitForURL('**/intro/1');
  await page.evaluate(() => localStorage.setItem('velmora.account.kept', '{"profile":'));
  await page.goto('/');
  const signOut = page.getByRole('button', { name: 'Sign out' });
  await signOut.waitFor();
  await phone.route(BACKEND, () => {});
  await signOut.click();
  await expect.poll(async () => (await kept(page)).join()).toContain('velmora.session.endedElsewhere'); // it has begun
  await page.goto('/');
  await phone.unrouteAll(); // which also lets go of what still waits
  await expectNothingOf(ada);

  // Is signed out on another phone.
  await signIn(page, noor.email);
  await makeProfile(page, 'Noor');
  await backend.db.query('delete from auth.sessions');
  await page.goto('/');
  await expectNothingOf(noor);

  // Takes another account in the middle of signing up, without network.
  await page.goto('/sign-up');
  await page.getByRole('textbox', { name: 'Email' }).fill(sam.email);
  await page.getByRole('button', { name: 'Email me a code' }).click();
  await page.getByRole('textbox', { name: 'Code from the email' }).fill(await sam.code());
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.waitForURL('**/set-password');
  await page.waitForLoadState('networkidle');
  await ada.offline();
  await page.getByRole('button', { name: /^Use a different account/ }).click();
  await expectNothingOf(sam);
  await ada.online();
  await page.goto('/');
  await expectNothingOf(sam);
});
