import { router } from 'expo-router';
import { createRoot } from 'react-dom/client';
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { useAwake } from './useAwake';

const Awake = () => <p>{useAwake() ? 'Awake' : 'Asleep'}</p>;

it('sleeps while another screen covers its own', async () => {
  const leave = show(<Awake />);
  await expect.element(page.getByText('Awake')).toBeInTheDocument();
  router.push('/elsewhere' as '/');
  await expect.element(page.getByText('Asleep')).toBeInTheDocument();
  router.back();
  await expect.element(page.getByText('Awake')).toBeInTheDocument();
  leave();
});

it('is awake outside every screen', async () => {
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  root.render(<Awake />);
  await expect.element(page.getByText('Awake')).toBeVisible();
  root.unmount();
});
