/*
 * Finds the exported looks by reading source text, serves tools/look/index.html through Vite, then
 * either opens that page or photographs it once per look and colour scheme. The schemes run one
 * after another, each in a browser context of its own, where four workers empty a shared queue.
 * Pages load side by side, but their screenshots pass through one chain of promises. Failures are
 * counted rather than thrown, and the count decides the exit status.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { mkdir, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { chromium } from 'playwright';
import { chromiumOptions } from './chromium.mts';
import { readFlags } from './flags';
import { installBrowser } from './installBrowser';
import { openBrowser } from './openBrowser';

const USAGE = `npm run look -- [--open] [--large] [WORD …]

Draws every picture that a *.look.tsx describes into .local/look, in light and in dark; those of
controls and boards also in the system's own colours.

  WORD    only those whose file or name holds one of the words
  --large on a narrow phone, with text at 1.5 times
  --open  serve them on a page instead, to be looked at and tried; follows changes`;

const COLOURS = {
  light: { colorScheme: 'light' },
  dark: { colorScheme: 'dark' },
  /** The system's own in place of the app's. */
  forced: { colorScheme: 'light', forcedColors: 'active' },
} as const;

/** Pictures of what shows a state: switches, tabs, chips and boards. */
const CONTROLS = /(controls|choices|tabBars|parts|pieces|board|blockade|ayo|party)\.look/;

async function main() {
  const { words, has } = readFlags(USAGE, ['open', 'large'], true);
  const isOpen = has('open');
  const all = listLooks();
  // A title holds the path below src and the export, such as "game/board, Empty", so a word may
  // match either part. Case counts.
  const looks = all.filter(({ title }) => words.length === 0 || words.some((word) => title.includes(word)));
  if (looks.length === 0) return console.log(`None of the ${all.length} pictures is called that.`);
  if (!isOpen) installBrowser();
  const { createServer } = await import('vite');
  const { stageBuild } = await import('./browserBuild.mts');
  const server = await createServer({
    ...stageBuild,
    configFile: false,
    cacheDir: '.local/vite-look',
    server: { host: '127.0.0.1', port: 4401, watch: isOpen ? {} : null }, // a change would reload half a picture
    logLevel: 'error',
  });
  await server.listen();
  // The address comes from the server rather than from the port above, since Vite moves on to
  // another port when that one is taken.
  const address = new URL('tools/look/index.html', server.resolvedUrls?.local[0]).href;
  if (isOpen) {
    console.log(`Look at ${address}`);
    // The server stays open here, which keeps the process alive while the page is in use.
    return openBrowser(address);
  }
  const missing = await takePictures(address, looks, has('large'));
  await server.close();
  process.exit(missing === 0 ? 0 : 1);
}

type Look = { file: string; name: string; title: string };

/** Each component that a look file exports. Loading them all to ask would take half a minute. */
function listLooks(): Look[] {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((file) => file.endsWith('.look.tsx'));
  return files.sort().flatMap((path) => {
    const file = path.replaceAll('\\', '/');
    // Only exports that start a line as `export const` or `export function` are found; a default
    // export or an `export { … }` list gives no picture.
    const names = readFileSync(join('src', path), 'utf8').matchAll(/^export (?:const|function) (\w+)/gm);
    return Array.from(names, ([, name = '']) => {
      return { file: `/src/${file}`, name, title: `${file.replace('.look.tsx', '')}, ${name}` };
    });
  });
}

/** Answers how many could not be taken. */
async function takePictures(address: string, looks: readonly Look[], isLarge: boolean): Promise<number> {
  const folder = join('.local', 'look');
  // Pictures of earlier runs go first, so after a run with a WORD the folder holds only the
  // matching ones.
  await rm(folder, { recursive: true, force: true });
  await mkdir(folder, { recursive: true });
  const browser = await chromium.launch(chromiumOptions());
  let missing = 0;
  // The end of the screenshot queue. It is declared outside the loop over schemes, and each
  // picture waits for the one before it.
  let last: Promise<unknown> = Promise.resolve();
  for (const [colours, emulated] of Object.entries(COLOURS)) {
    const context = await browser.newContext({
      viewport: isLarge ? { width: 360, height: 780 } : { width: 390, height: 844 },
      deviceScaleFactor: 2,
      ...emulated,
    });
    context.setDefaultTimeout(60_000);
    const waiting = looks.filter(({ file }) => colours !== 'forced' || CONTROLS.test(file));
    // Four of these run at once on the same `waiting`. As shift() takes a look without any await
    // in between, no two workers get the same one.
    async function takeOneAfterTheOther() {
      for (let look = waiting.shift(); look; look = waiting.shift()) {
        const { file, name, title } = look;
        const page = await context.newPage();
        page.on('pageerror', (error) => console.error(`${title}: ${error.message}`));
        try {
          await page.goto(`${address}?${new URLSearchParams({ file, name, text: isLarge ? '1.5' : '1' })}`);
          // The page sets this title as its last step, after fonts, drawing and enlarging, so the
          // text must stay the same as in tools/look/page.tsx.
          await page.waitForFunction((drawn) => document.title === drawn, `${name} is drawn`);
          await page.waitForTimeout(700); // entrances come to rest
          // "game/board, Empty" in dark becomes game-board-Empty-dark.png: each run of other
          // characters turns into one hyphen.
          const path = join(folder, `${title.replace(/\W+/g, '-')}-${colours}.png`);
          // One at a time and in front: two at once get mixed up now and then, and a page behind may draw nothing.
          const picture = last
            .then(() => page.bringToFront())
            .then(() => page.waitForTimeout(200))
            .then(() => page.screenshot({ path }));
          // The queue goes on from a copy that swallows the error, so one failed screenshot
          // doesn't fail those behind it. Awaiting `picture` itself still brings the error to the
          // catch below, where it is counted.
          last = picture.catch(() => {});
          await picture;
          console.log(path);
        } catch (error) {
          missing++;
          console.error(`${title} could not be drawn: ${(error as Error).message}`);
        }
        await page.close();
      }
    }
    await Promise.all(Array.from({ length: 4 }, takeOneAfterTheOther)); // most of the time is waiting
    await context.close();
  }
  await browser.close();
  return missing;
}

void main();
