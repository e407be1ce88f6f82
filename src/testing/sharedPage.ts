import type {} from '@vitest/browser-playwright';
import { afterAll, vi } from 'vitest';
import { page } from 'vitest/browser';
import { prefersReducedMotion } from '@/design/motion/reducedMotion';
import { preferMotion } from './motion';
import { closeStages } from './stage';

/** Many files run in one page: each leaves it as it found it. */
afterAll(async () => {
  closeStages();
  localStorage.clear();
  sessionStorage.clear();
  await page.viewport(390, 844);
  await preferMotion('no-preference');
  await vi.waitUntil(() => !prefersReducedMotion());
});
