import { chromium } from 'playwright';
import { chromiumOptions } from '../tools/chromium.mts';
import { soon } from './soon';

/**
 * Runs the `measure` that a file of `pages/` exports, in a browser and with the code that the released app has there,
 * and answers what that answers.
 */
export async function measuredInPage<Result>(name: string): Promise<Result> {
  const file = `bench/pages/${name}.tsx`;
  process.env.NODE_ENV = 'production';
  const { createServer } = await import('vite');
  const { stageBuild } = await import('../tools/browserBuild.mts');
  const server = await createServer({
    ...stageBuild,
    define: { ...stageBuild.define, __DEV__: 'false', 'process.env.NODE_ENV': '"production"' },
    optimizeDeps: {
      ...stageBuild.optimizeDeps,
      include: [...stageBuild.optimizeDeps.include, 'react-dom'],
      entries: ['bench/pages/*.tsx'], // they share the cache, and a package found only later would reload the page
    },
    configFile: false,
    mode: 'production',
    cacheDir: '.local/vite-bench',
    server: { host: '127.0.0.1', port: 0 },
    logLevel: 'error',
  });
  await server.listen();
  const browser = await chromium.launch(chromiumOptions());
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  page.on('pageerror', (error) => console.error(error));
  await page.goto(new URL('bench/page.html', server.resolvedUrls?.local[0]).href);
  const measured = page.evaluate(async (address) => {
    const { measure } = (await import(address)) as { measure: () => Promise<unknown> };
    return measure();
  }, `/${file}`);
  const result = await soon(`what ${file} answers`, measured, 600);
  await browser.close();
  await server.close();
  return result as Result;
}
