import type {} from '@vitest/browser-playwright';
import { createRoot } from 'react-dom/client';
import { expect, it } from 'vitest';
import { cdp, page } from 'vitest/browser';

const askFor = (value: 'reduce' | 'no-preference') =>
  cdp().send('Emulation.setEmulatedMedia', { features: [{ name: 'prefers-reduced-motion', value }] });

it('brings the transitions back when the wish for reduced motion, there from the start, is withdrawn', async () => {
  await askFor('reduce');
  const { pushMotion, useStillScreens } = await import('./screenMotion');
  const Screens = () => <p>{pushMotion(useStillScreens()).animation}</p>;
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  root.render(<Screens />);
  await expect.element(page.getByText('none')).toBeVisible();
  await askFor('no-preference');
  await expect.element(page.getByText('fade_from_bottom')).toBeVisible();
  root.unmount();
});
