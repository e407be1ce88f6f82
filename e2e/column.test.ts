import { afterAll, beforeAll, expect, it } from 'vitest';
import { openWorld, type World } from './world';

let world: World;
beforeAll(async () => void (world = await openWorld()));
afterAll(() => world.close());

it('goes back from one address to the other on a wide screen, also after a reload', async () => {
  const ada = await world.person('Ada', { viewport: { width: 1280, height: 800 } });
  await ada.page.goto('/welcome');
  const column = ada.page.frameLocator('#column');
  const heading = (name: string) => column.getByRole('heading', { name });
  await heading('Welcome').waitFor();
  await column.locator('body').evaluate(() => history.pushState(null, '', '/legal'));
  expect(new URL(ada.page.url()).pathname).toBe('/legal');
  await ada.page.reload();
  await heading('Legal').waitFor();
  await ada.page.goBack();
  await heading('Welcome').waitFor();
  expect(new URL(ada.page.url()).pathname).toBe('/welcome');
  expect(ada.faults).toEqual([]);
  await ada.leave();
});
