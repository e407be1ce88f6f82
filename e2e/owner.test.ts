/*
 * Runs an owner and an ordinary user side by side: an error raised in the user's page must reach
 * the owner's figures, and the user must not get the view by button or by address.
 */
import { expect } from 'vitest';
import { it } from './world';

it('shows how the service is doing to whoever runs it, with what has just failed in a page, and to nobody else', async ({
  backend,
  invite,
}) => {
  const [ada, noor] = await Promise.all([invite('Ada'), invite('Noor')]);
  const [owner] = await Promise.all([ada.register(), noor.register()]);
  // This row is what sets Ada apart; both accounts registered in the same way.
  await backend.db.query('insert into private.app_owners values ($1)', [owner]);
  await Promise.all([ada.open('/you'), noor.open('/you')]);

  const view = (page: typeof ada.page) => page.getByRole('button', { name: 'Owner view' });
  await view(ada.page).waitFor();
  expect(await view(noor.page).count()).toBe(0);
  const reported = noor.page.waitForResponse(/log_errors/);
  // The timer lets evaluate return before the error is raised.
  await noor.page.evaluate(() => void setTimeout(() => reportError(new Error('The kettle is cold'))));
  await reported;
  noor.faults.splice(0);

  await view(ada.page).click();
  await ada.page.getByRole('group', { name: /^1 times: .*The kettle is cold/ }).waitFor();
  await ada.page.getByRole('group', { name: 'Accounts: 2' }).waitFor();
  await ada.page.getByRole('tab', { name: '7 days' }).click();
  // Both accounts were made in this test, so the same day holds both.
  await ada.page.getByRole('img', { name: /^New accounts: 2 over 7 days, most on \S+ with 2\.$/ }).waitFor();

  await noor.page.goto('/admin');
  await noor.page.getByText("This account can't open the owner view.").waitFor();
  expect(await noor.page.getByRole('tab').count()).toBe(0);
});
