/*
 * Opens a placeholder where there is no history behind it, as a link straight to that address
 * would. The button must then read Home and lead to the start route.
 */
import { router, Slot } from 'expo-router';
import { Text } from 'react-native';
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { ThemeProvider } from '@/design/theme/ThemeProvider';
import { showRoutes } from '@/testing/stage';
import { NotThereYet } from './NotThereYet';

it('names the screen, and leads home where there is no way back', async () => {
  const release = showRoutes({
    './_layout.tsx': () => (
      <ThemeProvider>
        <Slot />
      </ThemeProvider>
    ),
    './index.tsx': () => <Text>Start</Text>,
    './devices.tsx': () => <NotThereYet title="Devices" />,
  });
  await expect.element(page.getByText('Start')).toBeVisible();
  // `replace` leaves no entry to return to. After a `push` the button would read Back.
  router.replace('/devices');
  await expect.element(page.getByRole('heading', { name: 'Devices' })).toBeVisible();
  await page.getByRole('button', { name: 'Home' }).click();
  await expect.element(page.getByText('Start')).toBeVisible();
  release();
});
