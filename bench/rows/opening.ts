import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { join, resolve } from 'node:path';
import { chromium } from 'playwright';
import { startBackend } from '../../local/backend';
import { builtApp, expoExport } from '../../tools/builtApp';
import { chromiumPath } from '../../tools/chromium.mts';
import type { Measure } from '../run';
import { median } from '../timing';

/** Opening the app in a browser that has never seen it, until something shows. */
export const measure: Measure = async (add) => {
  const apps = [await builtApp('web', console.log), await emptyApp()];
  const backends = await Promise.all(apps.map((app) => startBackend({ app })));
  const browser = await chromium.launch({ executablePath: chromiumPath() });
  const times = backends.map((): number[] => []);
  for (let i = 0; i < 15; i++) {
    for (const [at, backend] of backends.entries()) {
      const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
      const page = await context.newPage();
      await page.goto(backend.url);
      const paint = await page.waitForFunction(
        () => performance.getEntriesByName('first-contentful-paint')[0]?.startTime,
      );
      const shown = await paint.jsonValue();
      if (i > 0 && shown !== undefined) times[at]?.push(shown);
      await context.close();
    }
  }
  const [ours = Number.NaN, theirs = Number.NaN] = times.map(median);
  add({ name: 'First screen', ours, against: 'an empty app of the same framework', theirs, unit: 'ms' });
  await browser.close();
  await Promise.all(backends.map((backend) => backend.close()));
};

/** One screen with one word on it, bundled as ours is. */
async function emptyApp(): Promise<string> {
  const folder = resolve('.local/empty-app');
  const screens = join(folder, 'src', 'screens');
  await mkdir(screens, { recursive: true });
  const ours = JSON.parse(await readFile('package.json', 'utf8')) as Record<string, unknown>;
  await writeFile(join(folder, 'package.json'), JSON.stringify({ ...ours, main: 'expo-router/entry' }));
  const word = `import { Text } from 'react-native';\nexport default function Start() {\n  return <Text>Hello</Text>;\n}\n`;
  const plugins = [['expo-router', { root: './src/screens', asyncRoutes: { web: 'production', default: false } }]];
  const expo = {
    name: 'Empty',
    slug: 'empty',
    platforms: ['web'],
    web: { bundler: 'metro', output: 'single' },
    plugins,
  };
  await writeFile(join(screens, 'index.tsx'), word);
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
