import { readdir } from 'node:fs/promises';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';

/** What was measured, against something measured in the same run; the ratio is what tells, on any machine. */
export type Row = { name: string; ours: number; against: string; theirs: number; unit: 'ms' | 'per second' };
export type Measure = (add: (row: Row) => void) => Promise<void>;

/** Prints what must be fast: every file of `rows/`, or those named on the command line. */
async function main() {
  const folder = join(__dirname, 'rows');
  const wanted = process.argv.slice(2);
  for (const file of (await readdir(folder)).sort()) {
    if (wanted.length > 0 && !wanted.includes(file.replace(/\.ts$/, ''))) continue;
    const { measure } = (await import(pathToFileURL(join(folder, file)).href)) as { measure: Measure };
    await measure(({ name, ours, against, theirs, unit }) => {
      const ratio = unit === 'ms' ? ours / theirs : theirs / ours;
      const [a, b] = [ours, theirs].map((value) => value.toFixed(value < 100 ? 1 : 0));
      console.log(`${ratio.toFixed(2).padStart(6)} times  ${name}: ${a} ${unit}; ${against}: ${b} ${unit}`);
    });
  }
  process.exit(0);
}

void main();
