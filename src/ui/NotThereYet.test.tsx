import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { NotThereYet } from './NotThereYet';

it('names the screen and leads on', async () => {
  const release = show(<NotThereYet title="Devices" />);
  await expect.element(page.getByRole('heading', { name: 'Devices' })).toBeVisible();
  await page.getByRole('button', { name: 'All screens' }).click();
  await expect.element(page.getByTestId('expo-router-sitemap')).toBeVisible();
  release();
});
