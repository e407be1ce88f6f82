import type {} from '@vitest/browser-playwright';
import { afterAll } from 'vitest';
import { page } from 'vitest/browser';
import { setOwner } from '@/backend/data/owner';
import { preferMotion } from './motion';
import { closeStages } from './stage';

/** Many files run in one page: each leaves it as it found it. */
afterAll(async () => {
  closeStages();
  setOwner(null);
  localStorage.clear();
  sessionStorage.clear();
  await page.viewport(390, 844);
  await preferMotion('no-preference');
});
