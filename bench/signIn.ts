import type { Page } from 'playwright';

/** Signs a sample person in, on the home tab. */
export async function signIn(page: Page, url: string, name: 'ada' | 'noor'): Promise<void> {
  await page.goto(`${url}/email`);
  await page.getByRole('textbox', { name: 'Email' }).fill(`${name}@velmora.test`);
  await page.getByRole('textbox', { name: 'Password' }).fill('evening-light');
  await page.getByRole('button', { name: 'Sign in', exact: true }).click();
  await page.waitForURL('**/sky');
}
