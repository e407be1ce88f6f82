/*
 * Opens the page of the app's pieces by its address, pauses its loops and plays them again, and
 * checks that its Back button ends at the home screen.
 */
import { it } from './world';

it('opens the page with every piece of the app by its address, and leads home from there', async ({ invite }) => {
  const { page, register, open } = await invite('Ada');
  await register();
  await open('/dev2-kit');
  await page.getByRole('heading', { name: 'Surfaces' }).waitFor();
  await page.getByRole('button', { name: 'Pause loops' }).click();
  await page.getByRole('button', { name: 'Play loops' }).waitFor();
  await page.getByRole('button', { name: 'Back', exact: true }).click();
  await page.getByText('Just you').waitFor();
});
