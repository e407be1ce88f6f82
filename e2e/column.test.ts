import { afterAll, beforeAll, expect, it } from 'vitest';
import { openWorld, type World } from './world';

let world: World;
beforeAll(async () => void (world = await openWorld()));
afterAll(() => world.close());

it('keeps the way back on a wide screen, also through a reload', async () => {
  const ada = await world.person('Ada', { viewport: { width: 1280, height: 800 } });
  const column = ada.page.frameLocator('#column');
  const shown = async () => [
    new URL(ada.page.url()).pathname,
    await column
      .locator('body')
      .evaluate(() => location.pathname)
      .catch(String), // it may be loading
  ];
  await ada.page.goto('/welcome');
  await column.getByRole('heading', { name: 'Welcome' }).waitFor();
  await column.locator('body').evaluate(() => history.pushState(null, '', '/legal'));
  expect(await shown()).toEqual(['/legal', '/legal']);
  await ada.page.reload();
  await expect.poll(shown).toEqual(['/legal', '/legal']);
  await ada.page.goBack();
  await expect.poll(shown).toEqual(['/welcome', '/welcome']);
  expect(ada.faults).toEqual([]);
  await ada.leave();
});
