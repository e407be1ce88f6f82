import { expect } from 'vitest';
import { it } from './world';

it('keeps the way back on a wide screen, also through a reload', async ({ invite }) => {
  const { page } = await invite('Ada', { viewport: { width: 1280, height: 800 } });
  const column = page.frameLocator('#column');
  const shown = async () => [
    new URL(page.url()).pathname,
    await column
      .locator('body')
      .evaluate(() => location.pathname)
      .catch(String), // it may be loading
  ];
  await page.goto('/welcome');
  await column.getByRole('heading', { name: 'Hi, welcome to Velmora.' }).waitFor();
  await column.locator('body').evaluate(() => history.pushState(null, '', '/legal'));
  expect(await shown()).toEqual(['/legal', '/legal']);
  await page.reload();
  await expect.poll(shown).toEqual(['/legal', '/legal']);
  await page.goBack();
  await expect.poll(shown).toEqual(['/welcome', '/welcome']);
});
