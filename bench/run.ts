import { readdir } from 'node:fs/promises';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { installBrowser } from '../tools/installBrowser';

/** What was measured, against something measured in the same run; the ratio is what tells, on any machine. */
export type Row = {
  name: string;
  ours: number;
  against: string;
  theirs: number;
  unit: 'ms' | 'kB' | 'per second' | 'components' | 'pictures' | 'lines' | 'elements' | 'listeners';
};
export type Measure = (add: (row: Row) => void) => Promise<void>;

/** Prints what must be fast: every file of `rows/`, or those named on the command line. */
async function main() {
  const folder = join(__dirname, 'rows');
  const names = (await readdir(folder)).map((file) => file.replace(/\.ts$/, '')).sort();
  const wanted = process.argv.slice(2);
  if (!wanted.every((name) => names.includes(name))) return console.log(`npm run bench -- [${names.join('] [')}]`);
  installBrowser();
  for (const name of wanted.length > 0 ? wanted : names) {
    const { measure } = (await import(pathToFileURL(join(folder, `${name}.ts`)).href)) as { measure: Measure };
    await measure((row) => console.log(lineOf(row)));
  }
  process.exit(0);
}

function lineOf({ name, ours, against, theirs, unit }: Row): string {
  const ratio = unit === 'per second' ? theirs / ours : ours / theirs;
  const [a, b] = [ours, theirs].map((value) => `${Number(value.toPrecision(3))} ${unit}`);
  return `${ratio.toFixed(2).padStart(6)} times  ${name}: ${a}; ${against}: ${b}`;
}

void main();
