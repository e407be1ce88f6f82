import { mkdir, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { chromium } from 'playwright';
import { chromiumPath } from './chromium.mts';

const USAGE = `npm run look -- [--open] [WORD …]

Draws every picture that a *.look.tsx describes into .local/look, in light and in dark.

  WORD    only those whose file or name holds one of the words
  --open  serve them on a page instead, to be looked at and tried; follows changes`;

async function main() {
  const args = process.argv.slice(2);
  if (args.includes('--help')) return console.log(USAGE);
  const { createServer } = await import('vite');
  const { browserBuild } = await import('./browserBuild.mts');
  const server = await createServer({
    ...browserBuild,
    configFile: false,
    cacheDir: '.local/vite-look',
    server: { host: '127.0.0.1', port: 4401 },
    logLevel: 'error',
  });
  await server.listen();
  const address = new URL('tools/look/index.html', server.resolvedUrls?.local[0]).href;
  if (args.includes('--open')) return console.log(`Look at ${address}`);
  await takePictures(address, args);
  await server.close();
  process.exit(0);
}

async function takePictures(address: string, words: string[]) {
  const folder = join('.local', 'look');
  await rm(folder, { recursive: true, force: true });
  await mkdir(folder, { recursive: true });
  const browser = await chromium.launch({ executablePath: chromiumPath() });
  const list = await browser.newPage();
  await list.goto(address);
  await list.locator('main').waitFor();
  const looks = await list.locator('figure').evaluateAll((figures) => figures.map((figure) => ({ ...figure.dataset })));
  for (const colorScheme of ['light', 'dark'] as const) {
    const context = await browser.newContext({
      viewport: { width: 390, height: 844 },
      deviceScaleFactor: 2,
      colorScheme,
    });
    for (const { file = '', name = '' } of looks) {
      if (words.length > 0 && !words.some((word) => `${file} ${name}`.includes(word))) continue;
      const page = await context.newPage();
      page.on('pageerror', (error) => console.error(`${file}, ${name}: ${error.message}`));
      await page.goto(`${address}?${new URLSearchParams({ file, name })}`);
      await page.waitForFunction((title) => document.title === title, `${name} is drawn`);
      await page.waitForTimeout(700); // entrances come to rest
      const picture = `${file.replace(/^.*\//, '').replace('.look.tsx', '')}-${name}-${colorScheme}.png`;
      await page.screenshot({ path: join(folder, picture) });
      console.log(join(folder, picture));
      await page.close();
    }
    await context.close();
  }
  await browser.close();
}

void main();
