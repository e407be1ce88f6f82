import { readdirSync } from 'node:fs';
import { expect } from 'vitest';
import { it, signIn } from './world';

/** Those of the files under src/screens, with something in place of each parameter, and the router's own page. */
function addresses() {
  const files = readdirSync('src/screens', { recursive: true, encoding: 'utf8' });
  const screens = files.filter((file) => /(^|\/)[^_+][^/]*\.tsx$/.test(file));
  const paths = screens.map((file) => file.replace(/\([^)]*\)\/|(\/?index)?\.tsx$/g, ''));
  return [...paths.map((path) => path.replace(/\[[^\]]*\]/g, 'a1b2c3')), '_sitemap'];
}

it('opens every address', async ({ open }) => {
  async function walk(own: string[]) {
    const phone = open();
    await signIn(phone);
    for (const address of own) {
      await phone.follow(`velmora:///${address}`);
      expect(phone.faults, `/${address}`).toEqual([]);
      // one without a call leads back
      await expect.poll(() => phone.texts(), { message: `/${address}` }).not.toEqual([]);
    }
  }
  const all = addresses();
  const phones = [0, 1, 2, 3]; // most of a walk is waiting
  await Promise.all(phones.map((phone) => walk(all.filter((_, i) => i % phones.length === phone))));
});
