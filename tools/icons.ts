import { join } from 'node:path';
import { chromium } from 'playwright';
import { runnerImport } from 'vite';
import { markSvg } from '../src/design/brand/markSvg';
import { alias, webFirst } from './browserBuild.mts';
import { chromiumOptions } from './chromium.mts';

// Draws the app's icons from its mark. Run it by hand after a change to the brand: npx tsx tools/icons.ts

const BRAND = join(__dirname, '../src/design/brand/brand.ts');
const TARGET = join(__dirname, '../assets/images/icons');
/** A launcher shows the inner 72 of the 108 units of an adaptive icon, and moves the rest into view. */
const SHOWN = 72 / 108;

async function main() {
  // The brand reads the app's settings, whose browser form needs no phone.
  const options = { configFile: false, resolve: { alias, extensions: webFirst } } as const;
  const { module } = await runnerImport<typeof import('../src/design/brand/brand')>(BRAND, options);
  const { appIcon, colourways } = module.brand;
  const { ground, markScale } = appIcon;
  const icons = [
    { name: 'app', size: 1024, colourway: colourways.tile, scale: markScale, ground },
    { name: 'foreground', size: 1024, colourway: colourways.tile, scale: markScale * SHOWN },
    { name: 'monochrome', size: 1024, colourway: colourways.mono, scale: markScale * SHOWN },
    { name: 'notification', size: 96, colourway: colourways.mono, scale: 1 },
  ];

  const browser = await chromium.launch(chromiumOptions());
  for (const { name, size, colourway, scale, ground: behind = 'transparent' } of icons) {
    const page = await browser.newPage({ viewport: { width: size, height: size } });
    const style = `margin: 0; height: 100vh; display: grid; place-items: center; background: ${behind}`;
    await page.setContent(
      `<body style="${style}"><div style="width: ${100 * scale}%">${markSvg(colourway)}</div></body>`,
    );
    await page.screenshot({ path: join(TARGET, `${name}.png`), omitBackground: true });
  }
  await browser.close();
}

void main();
