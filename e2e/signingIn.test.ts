/*
 * Follows people from their email address to a saved password, once with interruptions and once
 * over a bad network. The first test loads pages anew between the steps, tries a wrong code and a
 * wrong password, and then signs in from a second browser. The second asks for a code twice, slows
 * the database requests and loses an answer, and still expects to reach the same screens.
 */
import { expect } from 'vitest';
import { it } from './world';

it('signs somebody up with the code from their mail, and in with their password on another phone', async ({
  invite,
}) => {
  // The second invitation lends only its page; signing in there uses the first one's address.
  const [first, second] = await Promise.all([invite('Ada'), invite('Ada')]);
  const { page } = first;
  await page.goto('/');
  await page.getByRole('button', { name: 'Let’s set you up' }).click();
  await page.getByRole('button', { name: 'New here? Sign up' }).click();
  await page.getByRole('textbox', { name: 'Email' }).fill(first.email);
  await page.getByRole('button', { name: 'Email me a code' }).click();

  await page.getByText(/^Resend code in/).waitFor();
  await page.goto('/'); // the phone closes the app of who looks into their mail
  await page.getByRole('button', { name: 'New here? Sign up' }).click();
  await page.getByText(first.email).waitFor();
  const code = await first.code();
  const field = page.getByRole('textbox', { name: 'Code from the email' });
  // The wrong code must differ from the real one: a real 111111 gives 222222, and whatever else
  // gives 111111.
  await field.fill(code === '111111' ? '222222' : '111111');
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByText('That code is wrong or has expired.').waitFor();
  await field.fill(code);
  await page.getByRole('button', { name: 'Continue' }).click();

  await page.waitForURL('**/set-password');
  await page.reload(); // who closes the app here goes on here
  await page.getByRole('textbox', { name: 'Password' }).fill('evening-light');
  await page.getByRole('button', { name: 'Save password' }).click();
  await page.waitForURL('**/register');

  const other = second.page;
  await other.goto('/email');
  await other.getByRole('textbox', { name: 'Email' }).fill(first.email);
  const password = other.getByRole('textbox', { name: 'Password' });
  await password.fill('morning-light');
  await other.getByRole('button', { name: 'Sign in', exact: true }).click();
  await other.getByText("That email and password don't match.").waitFor();
  await password.fill('evening-light');
  await other.getByRole('button', { name: 'Sign in', exact: true }).click();
  // The profile was not filled in on the first phone, so signing in leads to that step here too.
  await expect.poll(() => new URL(other.url()).pathname).toBe('/register');
});

it('waits for slow answers, gets over lost ones, and keeps a code good for who leaves its screen', async ({
  invite,
}) => {
  const { page, email, code } = await invite('Ada');
  await page.goto('/sign-up');
  await page.getByRole('textbox', { name: 'Email' }).fill(email);
  const send = page.getByRole('button', { name: 'Email me a code' });
  await send.click();
  await page.getByText(/^Resend code in/).waitFor();
  await page.getByRole('button', { name: 'Use a different email' }).first().click();
  await send.click(); // the service would refuse another one so soon
  await page.getByText(/^Resend code in/).waitFor();

  await page.route('**/rest/v1/**', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 1_500));
    await route.continue();
  });
  await page.getByRole('textbox', { name: 'Code from the email' }).fill(await code());
  // The wait begins before the press, since an answer that came sooner would be missed.
  const verified = page.waitForResponse('**/auth/v1/verify*');
  await page.getByRole('button', { name: 'Continue' }).click();
  await verified;
  // The code is accepted by now, but database requests are held for 1,500 ms, so after 500 ms the
  // button must still say that it is checking.
  await page.waitForTimeout(500);
  expect(await page.getByRole('button', { name: 'Checking…' }).isVisible()).toBe(true);
  await page.waitForURL('**/set-password');

  // One request is carried out and only its answer is lost, so a password sent with it is already
  // saved while the page sees a failure. Later requests go through, and saving it again must not
  // stop her.
  await page.route('**/auth/v1/user', (route) => route.fetch().then(() => route.abort()), { times: 1 });
  await page.getByRole('textbox', { name: 'Password' }).fill('evening-light');
  await page.getByRole('button', { name: 'Save password' }).click();
  await page.waitForURL('**/register');
});
