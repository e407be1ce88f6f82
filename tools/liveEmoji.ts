import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { build } from 'esbuild';
import { chromium } from 'playwright';
import { EMOJI_TABLE, LIVE_EMOJI_NAMES } from '../src/ui/dev2/liveEmoji/emojiTable';
import { chromiumOptions } from './chromium.mts';
import { smallPng } from './liveEmoji/png';
import { webpAnimation } from './liveEmoji/webp';

// Draws the live emoji. Run it by hand after a change: npx tsx tools/liveEmoji.ts [NAME …]

const TARGET = join(__dirname, '../assets/images/emoji');

const FRAME_MS = 50;
const QUALITY = 0.35;

/** At most for a loop, so that all of them stay below a megabyte together with their stills. */
const BYTES = 47_000;

declare const emoji: typeof import('./liveEmoji/page');

async function main() {
  const asked = process.argv.slice(2);
  const { outputFiles } = await build({
    entryPoints: [join(__dirname, 'liveEmoji/page.ts')],
    bundle: true,
    write: false,
    format: 'iife',
    globalName: 'emoji',
  });
  const browser = await chromium.launch(chromiumOptions());
  try {
    const page = await browser.newPage();
    await page.addScriptTag({ content: outputFiles[0]?.text });
    for (const name of LIVE_EMOJI_NAMES.filter((each) => asked.length === 0 || asked.includes(each))) {
      const { ms } = EMOJI_TABLE[name];
      const { size, still } = await page.evaluate(([each, count]) => emoji.draw(each, count), [
        name,
        ms / FRAME_MS,
      ] as const);
      let most = ms / FRAME_MS;
      let loop: Buffer;
      for (;;) {
        const parts = await page.evaluate(([...how]) => emoji.pack(...how), [most, FRAME_MS, QUALITY] as const);
        loop = webpAnimation(size, size, parts);
        if (loop.length <= BYTES) break;
        most = Math.floor((parts.length * BYTES) / loop.length);
      }
      const picture = smallPng(size, size, Buffer.from(still, 'base64'));
      await writeFile(join(TARGET, `${name}.webp`), loop);
      await writeFile(join(TARGET, `${name}-still.png`), picture);
      console.log(`${name} ${(loop.length / 1000).toFixed(1)} kB, still ${(picture.length / 1000).toFixed(1)} kB`);
    }
  } finally {
    await browser.close();
  }
}

void main();
