import type { Page } from 'playwright';
import { expect } from 'vitest';
import { it, type Person } from './world';

const PASSWORD = 'evening-light';

async function signIn(page: Page, email: string) {
  await page.goto('/email');
  await page.getByLabel('Email', { exact: true }).fill(email);
  await page.getByLabel('Password', { exact: true }).fill(PASSWORD);
  await page.getByRole('button', { name: 'Sign in', exact: true }).click();
  await page.waitForURL('**/sky');
}

/** Signs the phone's owner in on both. Answers their id. */
async function signInOn(phone: Person, other: Person): Promise<string> {
  const id = await phone.register();
  expect((await phone.client.rpc('sign_in_setup')).error).toBeNull();
  expect((await phone.client.auth.updateUser({ password: PASSWORD })).error).toBeNull();
  await phone.client.auth.signOut();
  await Promise.all([signIn(phone.page, phone.email), signIn(other.page, phone.email)]);
  return id;
}

it('signs another phone out from afar, and then itself', async ({ backend, invite }) => {
  const [phone, other] = [await invite('Ada'), await invite('Tablet')];
  const id = await signInOn(phone, other);
  await phone.page.goto('/devices');
  await phone.page.getByRole('button', { name: /\. Sign out$/ }).click();
  await phone.page.getByRole('alertdialog').getByRole('button', { name: 'Sign out' }).click();
  await phone.page.getByText("You're not signed in anywhere else.").waitFor();
  await other.page.waitForURL('**/welcome', { timeout: 10_000 }); // at once, though its token holds for an hour
  await other.page.getByRole('button', { name: 'Let’s set you up' }).click();
  await other.page.getByText('You were signed out on this phone.').waitFor();

  await phone.page.goto('/you');
  await phone.page.getByRole('button', { name: /^Sign out/ }).click();
  await phone.page.waitForURL('**/welcome');
  // Its token would open the account to whoever has it.
  const signIns = () => backend.db.query('select from auth.sessions where user_id = $1', [id]);
  await expect.poll(async () => (await signIns()).rows).toEqual([]);
});

it('lets go of an account for good, on every phone', async ({ backend, invite }) => {
  const [phone, other] = [await invite('Ada'), await invite('Tablet')];
  const id = await signInOn(phone, other);
  await phone.page.goto('/delete-account');
  await phone.page.getByLabel('Type DELETE to confirm').fill('delete');
  await phone.page.getByRole('button', { name: 'Delete Ada for good' }).click();
  await phone.page.waitForURL('**/welcome');
  await other.page.reload();
  await other.page.waitForURL('**/welcome');
  await backend.db.query('delete from auth.throttles'); // the next code would have to wait a minute
  expect(await phone.signUp()).not.toBe(id);
});
