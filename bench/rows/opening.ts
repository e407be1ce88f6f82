import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { join, resolve } from 'node:path';
import { chromium, type Browser, type BrowserContextOptions, type Page } from 'playwright';
import { startBackend } from '../../local/backend';
import { builtApp, expoExport } from '../../tools/builtApp';
import { chromiumOptions } from '../../tools/chromium.mts';
import type { Measure } from '../run';
import { signIn } from '../signIn';
import { soon } from '../soon';
import { median } from '../timing';

type StoredState = BrowserContextOptions['storageState'];
/** A screen has opened once its text can be read and its button pressed. `next` is a selector for what that leads to. */
type Opening = {
  url: string;
  stored?: StoredState;
  reducedMotion?: 'reduce';
  text: string;
  button: string;
  next: string;
};
type Start = { ms: number; sent: number; unpacked: number };

const ROUNDS = 7;
const PHONE = { viewport: { width: 390, height: 844 } };
const against = 'an empty app of the same framework';

/** Opening the app in a browser that has never loaded it, as somebody new and as somebody who is signed in. */
export const measure: Measure = async (add) => {
  const [app, empty] = [await builtApp('web', console.log), await emptyApp()];
  const backends = await Promise.all([startBackend({ app, seed: true }), startBackend({ app: empty })]);
  const [{ url }, { url: emptyUrl }] = backends;
  const browser = await chromium.launch(chromiumOptions());
  const first = {
    url,
    text: 'Hi, welcome to Velmora.',
    button: 'Let’s set you up',
    next: 'role=button[name="New here? Sign up"]',
  };
  const openings: Opening[] = [
    { url: emptyUrl, text: 'Hello', button: 'Hello', next: 'text=Hello again' },
    first,
    { ...first, reducedMotion: 'reduce' }, // the launch mark doesn't play
    {
      url,
      stored: await signedIn(browser, url),
      text: '2 sharing', // under the people around the user
      button: 'Circles',
      next: 'role=heading[name="Circles"]',
    },
  ];
  const starts = openings.map((): Start[] => []);
  // By turns, so that whatever else the machine does slows all of them. The first round warms the backends up.
  for (let round = 0; round <= ROUNDS; round++) {
    for (const place of openings.keys()) {
      const at = (place + round) % openings.length; // each comes after each: what a page leaves to do slows the next
      const opening = openings[at];
      if (!opening) continue;
      const start = await open(browser, opening);
      if (round > 0) starts[at]?.push(start);
    }
  }
  const [nothing, welcome, bare, home] = starts.map(
    (all) => (key: keyof Start) => median(all.map((start) => start[key])),
  );
  if (!nothing || !welcome || !bare || !home) return;
  add({ name: 'Cold start to the welcome screen', ours: welcome('ms'), against, theirs: nothing('ms'), unit: 'ms' });
  add({ name: 'The same without the launch mark', ours: bare('ms'), against, theirs: nothing('ms'), unit: 'ms' });
  add({ name: 'Cold start to the home tab, signed in', ours: home('ms'), against, theirs: nothing('ms'), unit: 'ms' });
  const script = { against, unit: 'kB' } as const;
  add({ name: 'Script of the welcome screen, as sent', ours: welcome('sent'), theirs: nothing('sent'), ...script });
  add({ name: 'The same, unpacked', ours: welcome('unpacked'), theirs: nothing('unpacked'), ...script });
  await browser.close();
  await Promise.all(backends.map((backend) => backend.close()));
};

async function open(browser: Browser, { url, stored, reducedMotion, text, button, next }: Opening): Promise<Start> {
  const context = await browser.newContext({ ...PHONE, storageState: stored, reducedMotion });
  const page = await context.newPage();
  await page.goto(url, { waitUntil: 'commit' });
  const shown = await soon(`“${text}” and “${button}”`, page.waitForFunction(whenOpen, [text, button]));
  const start = { ms: Number(await shown.jsonValue()), ...(await scriptOf(page)) };
  await page.getByText(button, { exact: true }).click();
  await page.locator(next).waitFor();
  await context.close();
  return start;
}

/**
 * Runs in the page at every frame. Answers the time since the start once all of the texts stand there to be read and
 * pressed, with nothing over them.
 */
function whenOpen(texts: string[]): number | false {
  const areOpen = texts.every((text) => {
    const element = [...document.querySelectorAll('#root *')].findLast((each) => each.textContent === text);
    if (!element) return false;
    const { x, y, width, height } = element.getBoundingClientRect();
    const front = document.elementFromPoint(x + width / 2, y + height / 2);
    if (!front || !(element.contains(front) || front.contains(element))) return false;
    let opacity = 1;
    for (let at: Element | null = element; at; at = at.parentElement) opacity *= Number(getComputedStyle(at).opacity);
    return opacity > 0.9;
  });
  return areOpen && performance.now();
}

/** What the page has loaded of script until now, in kilobytes. */
function scriptOf(page: Page): Promise<{ sent: number; unpacked: number }> {
  return page.evaluate(() => {
    const loaded = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
    const scripts = loaded.filter(({ name }) => name.endsWith('.js'));
    return {
      sent: scripts.reduce((kB, { transferSize }) => kB + transferSize / 1000, 0),
      unpacked: scripts.reduce((kB, { decodedBodySize }) => kB + decodedBodySize / 1000, 0),
    };
  });
}

/** What the browser of a sample person has stored after signing in. */
async function signedIn(browser: Browser, url: string): Promise<StoredState> {
  const context = await browser.newContext(PHONE);
  const page = await context.newPage();
  await signIn(page, url, 'ada');
  const stored = await context.storageState();
  await context.close();
  return stored;
}

/** One screen with one word on it, bundled with the framework's own tool. */
async function emptyApp(): Promise<string> {
  const folder = resolve('.local/empty-app');
  const screens = join(folder, 'src', 'screens');
  await mkdir(screens, { recursive: true });
  const ours = JSON.parse(await readFile('package.json', 'utf8')) as Record<string, unknown>;
  await writeFile(join(folder, 'package.json'), JSON.stringify({ ...ours, main: 'expo-router/entry' }));
  const plugins = [['expo-router', { root: './src/screens', asyncRoutes: { web: 'production', default: false } }]];
  const expo = {
    name: 'Empty',
    slug: 'empty',
    platforms: ['web'],
    web: { bundler: 'metro', output: 'single' },
    plugins,
  };
  await writeFile(join(screens, 'index.tsx'), WORD);
  await writeFile(join(folder, 'app.json'), JSON.stringify({ expo }));
  await writeFile(
    join(folder, 'metro.config.js'),
    `const config = require('expo/metro-config').getDefaultConfig(__dirname);
     config.watchFolders = [${JSON.stringify(resolve('node_modules'))}];
     module.exports = config;`,
  );
  const built = join(folder, 'dist');
  await expoExport('web', built, folder);
  return built;
}

const WORD = `import { useState } from 'react';
import { Text } from 'react-native';
export default function Start() {
  const [isPressed, setPressed] = useState(false);
  return <Text onPress={() => setPressed(true)}>{isPressed ? 'Hello again' : 'Hello'}</Text>;
}
`;
