import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { type Frame, painted, withPainter } from './painter';

// Paints the photographs of the first screens. Run it by hand after a change: npx tsx tools/photographs.ts [NAME …]
// Each shot is a small scene in GLSL, whose person is painted once more alone.

const SHOTS = ['curls', 'rooftop', 'sofa'];
const SOURCES = join(__dirname, 'photographs');
const TARGET = join(__dirname, '../assets/images/welcome');

const WIDTH = 1440;
const HEIGHT = 1920;

async function main() {
  const asked = process.argv.slice(2);
  await withPainter(async (page) => {
    for (const name of asked.length > 0 ? asked : SHOTS) {
      const parts = ['stage', name, 'light'].map((part) => readFile(join(SOURCES, `${part}.glsl`), 'utf8'));
      const shader = (await Promise.all(parts)).join('\n');
      for (const [file, personOnly] of [
        [name, 0],
        [`${name}-person`, 1],
      ] as const) {
        const frame = { corner: [0, 0], size: [WIDTH, HEIGHT], values: { personOnly } } satisfies Frame;
        const bytes = await painted(page, { shader, width: WIDTH, height: HEIGHT, quality: 0.82, frames: [frame] });
        await writeFile(join(TARGET, `${file}.webp`), bytes);
        console.log(`${file} ${Math.round(bytes.length / 1000)} kB`);
      }
    }
  });
}

void main();
